using Engine.Ui;

namespace Game.Screens.Teams;

/// <summary>A place of the player's team with whoever stands there: <c>&lt;TeamSlot place="{this}" onInvite="TeamUp"/&gt;</c>.</summary>
public sealed partial class TeamSlot : UiBehaviour
{
    [Bind] public partial TeamPlace Place { get; set; } = new(0);

    /// <summary>The player wants somebody to stand here.</summary>
    [Field] public ObjectEvent OnInvite { get; private set; } = new();

    /// <summary>A tap on the log leads to the animal's road.</summary>
    [Bind] public partial bool HasRoad { get; set; }

    /// <summary>The player wants to see the road of his animal.</summary>
    [Field] public ObjectEvent OnMastery { get; private set; } = new();

    /// <summary>The player wants something of whoever stands here.</summary>
    [Field] public ObjectEvent OnMeet { get; private set; } = new();

    [Handler] private void ShowMastery() => OnMastery.Invoke();
    [Handler] private void Meet() => OnMeet.Invoke();
    [Handler] private void Invite() => OnInvite.Invoke();
}
