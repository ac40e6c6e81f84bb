using Engine.Ui;
using Game.Platform.Clock;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Home;

/// <summary>The button of a door: <c>&lt;DoorView door="{Doors.Clan}" active="{Doors.Clan}" icon="clan" key="clan"/&gt;</c>, small with <c>style="icon"</c>.</summary>
public sealed partial class DoorView : DoorButton;

/// <summary>Base class of the buttons of doors.</summary>
/// <remarks>It has no template. A button with a look of its own would otherwise get that of <see cref="DoorView"/> as well, behind its own.</remarks>
public abstract partial class DoorButton : Button
{
    [Dependency] private partial Menus Menus { get; }
    [Dependency] private partial SafeClock Clock { get; }
    [Dependency] private partial HomeCalls Calls { get; }

    [Bind] public partial Door? Door { get; set; }

    /// <summary>The usual picture, if the door does not provide its own.</summary>
    [Bind] public partial Sprite? Icon { get; set; }

    [Bind] public Sprite? Picture => Door?.Picture is var own && own.Exists() ? own : Icon;
    [Bind] public int News => Door == null || Calls.IsHomeNew ? 0 : Door.News;
    [Bind] public bool IsLocked => Door is { IsLocked: true };
    [Bind] public bool HasEnd => Door?.Ends != null;
    [Bind] public TimeSpan EndsIn => Door?.Ends is { } ends ? Clock.Until(ends) : default;

    protected override void OnEnable()
    {
        base.OnEnable();
        Door?.OnSeen();
    }

    partial void OnDoorChanged()
    {
        if (IsActiveAndEnabled)
            Door?.OnSeen();
    }

    [Handler]
    private void GoThrough()
    {
        if (Menus.MayLeave())
            Door?.Enter();
    }
}
