using Engine.Ui;

namespace Game.Screens.Teams;

/// <summary>A place of the team with its animal: <c>&lt;TeamSlot place="{this}" onInvite="TeamUp"/&gt;</c>.</summary>
public sealed partial class TeamSlot : UiBehaviour
{
    [Bind] public partial TeamPlace Place { get; set; } = new(0);

    /// <summary>Raised when the player taps the free place.</summary>
    [Field] public ObjectEvent OnInvite { get; private set; } = new();

    /// <summary>Whether a tap on the log opens the animal's road, and a tap on its level the upgrades.</summary>
    [Bind] public partial bool HasRoad { get; set; }

    /// <summary>Raised when the player taps the log, to open the animal's road.</summary>
    [Field] public ObjectEvent OnMastery { get; private set; } = new();

    /// <summary>Raised when the player taps the animal.</summary>
    [Field] public ObjectEvent OnMeet { get; private set; } = new();

    /// <summary>Raised when the player taps the animal's items.</summary>
    [Field] public ObjectEvent OnItems { get; private set; } = new();

    /// <summary>Raised when the player taps the animal's level, to upgrade it.</summary>
    [Field] public ObjectEvent OnLevel { get; private set; } = new();

    [Handler] private void ShowItems() => OnItems.Invoke();
    [Handler] private void ShowLevel() => OnLevel.Invoke();
    [Handler] private void ShowMastery() => OnMastery.Invoke();
    [Handler] private void Meet() => OnMeet.Invoke();
    [Handler] private void Invite() => OnInvite.Invoke();
}

/// <summary>Shows whether the player at a place is ready: <c>&lt;TeamBalloon place="{Place}"/&gt;</c>.</summary>
public sealed partial class TeamBalloon : UiBehaviour
{
    [Bind] public partial TeamPlace Place { get; set; } = new(0);
}

/// <summary>A place of a team that is too large for the meadow, as a face: <c>&lt;TeamFaceView place="{this}" onInvite="TeamUp"/&gt;</c>.</summary>
public sealed partial class TeamFaceView : UiBehaviour
{
    [Bind] public partial TeamPlace Place { get; set; } = new(0);

    /// <inheritdoc cref="TeamSlot.OnInvite"/>
    [Field] public ObjectEvent OnInvite { get; private set; } = new();

    /// <inheritdoc cref="TeamSlot.OnMeet"/>
    [Field] public ObjectEvent OnMeet { get; private set; } = new();

    [Handler] private void Meet() => OnMeet.Invoke();
    [Handler] private void Invite() => OnInvite.Invoke();
}
