using Engine.Ui;

namespace Game.Screens.Teams;

/// <summary>A place of the player's team with whoever stands there: <c>&lt;TeamSlot place="{this}" onInvite="TeamUp"/&gt;</c>.</summary>
public sealed partial class TeamSlot : UiBehaviour
{
    [Bind] public partial TeamPlace Place { get; set; } = new(0);

    /// <summary>The player wants somebody to stand here.</summary>
    [Field] public ObjectEvent OnInvite { get; private set; } = new();

    /// <summary>A tap on the log leads to the animal's road, and one on its level to its upgrades.</summary>
    [Bind] public partial bool HasRoad { get; set; }

    /// <summary>The player wants to see the road of his animal.</summary>
    [Field] public ObjectEvent OnMastery { get; private set; } = new();

    /// <summary>The player wants something of whoever stands here.</summary>
    [Field] public ObjectEvent OnMeet { get; private set; } = new();

    /// <summary>The player wants to see what his animal carries.</summary>
    [Field] public ObjectEvent OnItems { get; private set; } = new();

    /// <summary>The player wants to make his animal stronger.</summary>
    [Field] public ObjectEvent OnLevel { get; private set; } = new();

    [Handler] private void ShowItems() => OnItems.Invoke();
    [Handler] private void ShowLevel() => OnLevel.Invoke();
    [Handler] private void ShowMastery() => OnMastery.Invoke();
    [Handler] private void Meet() => OnMeet.Invoke();
    [Handler] private void Invite() => OnInvite.Invoke();
}

/// <summary>Says how ready somebody at a place of the team is: <c>&lt;TeamBalloon place="{Place}"/&gt;</c>.</summary>
public sealed partial class TeamBalloon : UiBehaviour
{
    [Bind] public partial TeamPlace Place { get; set; } = new(0);
}

/// <summary>A place of a team that is too large for everybody to stand beside each other: <c>&lt;TeamFaceView place="{this}" onInvite="TeamUp"/&gt;</c>.</summary>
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
