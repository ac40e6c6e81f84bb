using Game.Account.AbTests;
using Game.Account.Modes;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.Teams;

/// <summary>The players with whom the player goes into matches, and who wants to be one of them.</summary>
public sealed partial class MetagameTeamCache(MetagameCacheCollection caches) : MetagameCache<MetagameTeamCache, Protos.Team>(caches)
{
    private Team? _team;
    private Protos.Team _previous = new();
    private FindMatchAnswer? _match;
    private readonly List<AskToJoinTeam> _wishes = [];
    private Protos.Team? _invitation;
    private bool _isUpdatingPlayerReadyStatus;
    private Derived<MetagameGameMode?>? _mode;

    [Dependency] private static partial PlayerPreferencesVolatile Session { get; }

    public Team ActualTeam => _team is { } known && ReferenceEquals(known.Data, Data) && known.PlayerId == PlayerId ? known : _team = new Team(Data, PlayerId);

    /// <summary>The team before the last change.</summary>
    public Team PreviousTeam => new(Known(_previous), PlayerId);

    public TeamInviteHistory InviteHistory { get; } = new(caches.Clock);

    /// <summary>Who wants to join the team, and has waited longest for an answer.</summary>
    public AskToJoinTeam? AskToJoinData => Known(_wishes).FirstOrDefault();

    /// <summary>The team that wants the player.</summary>
    public Protos.Team? TeamUpInvitationData => Known(_invitation);

    /// <summary>The server has not said yet whether the player is ready.</summary>
    public bool IsUpdatingPlayerReadyStatus
    {
        get => Known(_isUpdatingPlayerReadyStatus);
        set
        {
            _isUpdatingPlayerReadyStatus = value;
            Changes.Raise();
        }
    }

    public bool HasPendingInvitation => Account.IsTeamUpSidebarEnabled ? TeamUpInvitationData != null : ActualTeam is { IsValid: true, Me.Status: TeamMemberStatus.Invited };

    public bool HasPendingAskToJoinRequest => AskToJoinData != null;

    public bool HasMatchInfo => ActualTeam.IsValid && Known(_match) != null;

    /// <summary>The others count on the player: he is about to go into a match with them.</summary>
    public bool IsPlayerReady => ActualTeam is { IsValid: true, Size: > 1, Me.Status: TeamMemberStatus.Ready };

    /// <summary>What most buttons of the menus ask: the player is ready, or is just saying so.</summary>
    public bool IsPlayerBound => IsUpdatingPlayerReadyStatus || IsPlayerReady;

    /// <summary>What the team plays now; none while its slot is closed.</summary>
    public MetagameGameMode? ActualGameMode => (_mode ??= new Derived<MetagameGameMode?>(() => ActualGameModeSlot?.GetActiveGameMode(Clock.Now()), isPatient: false)).Value;

    /// <summary>The slot of the play menu that the team has chosen.</summary>
    public MetagameGameModeSlot? ActualGameModeSlot =>
        Config.GameModeConfig.GetGameModeSlot(Data.GameMode, ActualTeam.TeamGameModeSlotsGroup ?? (Data.GameMode.Length > 0 ? MetagameGameModeConfig.SlotsAny : Account.GetGameSlotsAbGroup()));

    public bool IsAnySlotAvailable => ActualGameMode is not { } mode || mode.TeamSize == 1 || ActualTeam.Size < mode.TeamSize;

    private string PlayerId => Account.Player.Data.Id;

    public string ActualTeamTeamGameModeSlotsGroup() => ActualTeam.TeamGameModeSlotsGroup ?? Account.GetGameSlotsAbGroup();

    /// <summary>Takes the player's team from the server, or an invitation to another one.</summary>
    public override void UpdateCache(Protos.Team? data)
    {
        if (data == null)
        {
            base.UpdateCache(null);
            return;
        }

        var self = data.Members.FirstOrDefault(member => member.Id == PlayerId);
        if (Account.IsTeamUpSidebarEnabled && self is { Status: TeamMemberStatus.Invited })
        {
            // Until he says yes, the player stays in his own team.
            _invitation = data;
            NotifyObservers();
            return;
        }

        if (_invitation?.Id == data.Id)
        {
            _invitation = null;

            // It was taken back, and his own team follows.
            if (self == null)
            {
                NotifyObservers();
                return;
            }
        }

        var team = data.Clone();
        if (team.Members.Count == 1 && ActualGameMode?.Type.IsEventGameMode() == true)
            team.GameMode = GameModeType.Event.GameModeString();

        // The same news twice is no change that anybody could have missed.
        if (team.Equals(Data))
        {
            NotifyObservers();
            return;
        }

        if (ActualTeam.IsValid && ActualTeam.Me?.Status != TeamMemberStatus.Invited)
            _previous = Data;

        Replace(team);
    }

    /// <summary>The player has picked another mode.</summary>
    public void ChangeGameMode(GameModeType gameModeType, string gameModeSlotsGroup)
    {
        (_previous, var team) = (_previous.Clone(), Data.Clone());
        (_previous.GameMode, _previous.GameModeSlotsGroup) = (team.GameMode, team.GameModeSlotsGroup);
        (team.GameMode, team.GameModeSlotsGroup) = (gameModeType.GameModeString(), gameModeSlotsGroup);
        Replace(team);
    }

    /// <summary>Tells observers that the schedule of the play menu has moved on.</summary>
    public void UpdateGameModes() => NotifyObservers();

    public void SetAskToJoinPending(AskToJoinTeam request)
    {
        // Who wants to be left alone is not asked about all of them later.
        _wishes.RemoveAll(wish => PlayerPreferences.IsTeamUpDoNotDisturb || wish.RequesterPlayerId == request.RequesterPlayerId);
        _wishes.Add(request);
        NotifyObservers();
    }

    /// <summary>Whether somebody still waits to hear if he may join the team.</summary>
    public bool IsAskingToJoin(string playerId) => Known(_wishes).Exists(wish => wish.RequesterPlayerId == playerId);

    /// <summary>The player has answered somebody who wanted something of him.</summary>
    /// <param name="playerId">Who that is; without, nobody gets an answer any more.</param>
    public void SetTeamUpInvitationConsumed(string? playerId = null)
    {
        _wishes.RemoveAll(wish => playerId == null || wish.RequesterPlayerId == playerId);
        if (playerId == null || _invitation?.OwnerId == playerId)
            _invitation = null;

        NotifyObservers();
    }

    public void OnFindMatch(FindMatchAnswer match)
    {
        _match = match;
        NotifyObservers();
    }

    /// <summary>Hands out the match to which the team goes, once.</summary>
    public FindMatchAnswer? ConsumeMatchInfo()
    {
        var match = _match;
        _match = null;
        Changes.Raise();
        return match;
    }

    public void OnChangeChar(ChangeCharPush push)
    {
        var team = Data.Clone();
        if (push.NewChar is not { } character || team.Members.FirstOrDefault(member => member.Id == push.PlayerId) is not { } member)
            return;

        (member.ActiveChar, member.ActiveCharScore, member.ActiveCharLevel) = (character.Id, (int)character.Trophies, (int)character.Level);
        (member.ActiveCharSkin, member.PrestigeTitle, member.ActiveCharLoadout) = (character.ActiveSkin, character.PrestigeTitle, push.NewCharLoadout);
        base.UpdateCache(team);
    }

    /// <summary>Finds what has happened since the previous team.</summary>
    /// <param name="member">Whom it concerns; if his status changed, as he was before.</param>
    public TeamFormationChange HasTeamFormationChanges(out TeamMember? member)
    {
        var (now, before) = (ActualTeam, PreviousTeam);
        member = null;
        if (now.Id != before.Id)
            return TeamFormationChange.None;

        if ((member = now.Members.FirstOrDefault(other => !before.ContainsMemberWithId(other.Id))) != null)
            return TeamFormationChange.MemberJoined;

        if ((member = before.Members.FirstOrDefault(other => !now.ContainsMemberWithId(other.Id))) != null)
            return TeamFormationChange.MemberLeft;

        member = before.Members.FirstOrDefault(other => now.GetTeamMember(other.Id)!.Status != other.Status);
        return member != null ? TeamFormationChange.ChangedStatus : TeamFormationChange.None;
    }

    private T Known<T>(T value)
    {
        Changes.Read();
        return value;
    }

    private void Replace(Protos.Team team)
    {
        using var _ = Account.Hold();

        // Whoever has come by himself needs no answer any more.
        _wishes.RemoveAll(wish => team.Members.Any(member => member.Id == wish.RequesterPlayerId && member.Status != TeamMemberStatus.Invited));
        base.UpdateCache(team);
        Session.SelectedGameModeType = ActualGameMode?.Type ?? GameModeType.Solo;
    }
}
