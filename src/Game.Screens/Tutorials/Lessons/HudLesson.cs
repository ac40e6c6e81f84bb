using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Tutorials;
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>A lesson about what lies over the match.</summary>
public abstract partial class HudLesson : MatchLesson
{
    /// <summary>Begins to watch the screen of a match.</summary>
    public abstract void Watch(GameplayView view);
}

/// <summary>A lesson about one of the player's controls, above which he reads it.</summary>
public abstract partial class ControlLesson : HudLesson
{
    [Dependency] private static partial MainPlayerHolder MainPlayer { get; }

    public sealed override LessonPlace Place => LessonPlace.Control;

    /// <summary>The control that the player reads about. It is known as long as the lesson would help.</summary>
    public SkillSlotView? Control { get; protected set; }

    protected static PlayerController Player => MainPlayer.Behaviour!;

    protected static GameInventoryController Inventory => MainPlayer.InventoryHolder.Behaviour!;
}
