using Engine.Ui;
using Game.Account.Events;
using Game.Account.Modes;
using Game.Metagame;
using Game.Platform.Texts;
using Game.Screens.Home;
using Protos;

namespace Game.Screens.Events;

/// <summary>The state of a special event for the player, as its button on the home screen shows it.</summary>
public enum ButtonMode
{
    EventAvailable = 0,

    /// <summary>The player's team has selected the event's mode.</summary>
    EventSelected = 1,

    /// <summary>There are unclaimed rewards.</summary>
    EventComplete = 2,

    NoEvent = 3,
}

/// <summary>
/// Leads from the home screen to a special event, in the event's own pictures:
/// <c>&lt;LiveOpsRevampEventButton door="{Doors.Events}" event="{SpecialEvent}"/&gt;</c>.
/// </summary>
public sealed partial class LiveOpsRevampEventButton : DoorButton
{
    [Dependency] private partial EventsAttributesObject Looks { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    [Bind] public partial Event? Event { get; set; }

    [Bind]
    public ButtonMode Mode => Known is not { } evt ? ButtonMode.NoEvent
        : evt.AvailableMilestones.Any() ? ButtonMode.EventComplete
        : Caches.TeamCache.ActualGameMode?.Type.IsEventGameMode() == true ? ButtonMode.EventSelected
        : ButtonMode.EventAvailable;

    [Bind] public bool IsAvailable => Mode == ButtonMode.EventAvailable;
    [Bind] public bool IsComplete => Mode == ButtonMode.EventComplete;

    /// <summary>Key of the label. Players who have won all prizes are not called to play.</summary>
    [Bind, TextKey] public string CallKey => IsAvailable && Known?.HasReachedAllMilestones() == false ? "play_now" : "events";

    /// <summary>Whether the event is new and the player has not seen it yet.</summary>
    [Bind] public bool IsHot => IsAvailable && Known is { Seen: false };

    [Bind] public Sprite? Sign => Attributes is not { } look ? null : Mode switch { ButtonMode.EventComplete => look.EventCompletedIcon, ButtonMode.EventSelected => look.EventSelectedIcon, _ => look.EventAvailableIcon };

    /// <summary>The colour of the sign. Events without pictures of their own have a sign in one colour and no backdrop.</summary>
    [Bind] public Color SignColor => IsAvailable && !HasOwnLook ? Attributes?.DefaultCaseIconColor ?? Color.White : Color.White;

    [Bind] public Sprite? Backdrop => HasOwnLook ? Attributes?.Background : null;

    /// <summary>The event in its present state: its points change with the account.</summary>
    private Event? Known => Event is { } evt ? EventRules.Find(Caches.Account, evt.Id) ?? evt : null;

    private bool HasOwnLook => Event is { } evt && evt.Pack != EventsAttributesObject.Default;
    private EventAttributes? Attributes => Event is { } evt ? Looks.GetAttributes(evt.Pack) : null;
}
