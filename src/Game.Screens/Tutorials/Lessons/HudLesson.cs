using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Tutorials;
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>Base class of lessons about the controls and displays over a match.</summary>
public abstract partial class HudLesson : MatchLesson
{
    /// <summary>Connects the lesson with the view of a match.</summary>
    public abstract void Watch(GameplayView view);
}

/// <summary>Base class of lessons about one of the player's controls. Their text shows above it.</summary>
public abstract partial class ControlLesson : HudLesson
{
    [Dependency] private static partial MainPlayerHolder MainPlayer { get; }

    public sealed override LessonPlace Place => LessonPlace.Control;

    /// <summary>The control that the lesson is about; null while the lesson would not help.</summary>
    public SkillSlotView? Control { get; protected set; }

    protected static PlayerController Player => MainPlayer.Behaviour!;

    protected static GameInventoryController Inventory => MainPlayer.InventoryHolder.Behaviour!;
}
