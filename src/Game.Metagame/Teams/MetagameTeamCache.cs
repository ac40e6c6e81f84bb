using Game.Account.AbTests;
using Game.Account.Modes;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.Teams;

/// <summary>The player's team, invitations to other teams, and requests to join this one.</summary>
public sealed partial class MetagameTeamCache(MetagameCacheCollection caches) : MetagameCache<MetagameTeamCache, Protos.Team>(caches)
{
    private Team? _team;
    private Protos.Team _previous = new();
    private FindMatchAnswer? _match;
    private readonly List<AskToJoinTeam> _wishes = [];
    private Protos.Team? _invitation;
    private bool _isUpdatingPlayerReadyStatus;
    private Derived<MetagameGameMode?>? _mode;

    public Team ActualTeam => _team is { } known && ReferenceEquals(known.Data, Data) && known.PlayerId == PlayerId ? known : _team = new Team(Data, PlayerId);

    /// <summary>The team before the last change.</summary>
    public Team PreviousTeam => new(Known(_previous), PlayerId);

    public TeamInviteHistory InviteHistory { get; } = new(caches.Clock);

    /// <summary>The oldest unanswered request of another player to join the team; null if there is none.</summary>
    public AskToJoinTeam? AskToJoinData => Known(_wishes).FirstOrDefault();

    /// <summary>The team to which the player is invited; null if there is no invitation.</summary>
    public Protos.Team? TeamUpInvitationData => Known(_invitation);

    /// <summary>True while the server has not confirmed a change of the player's ready status.</summary>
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

    /// <summary>True if the player is ready for a match with others. The match may begin at any moment.</summary>
    public bool IsPlayerReady => ActualTeam is { IsValid: true, Size: > 1, Me.Status: TeamMemberStatus.Ready };

    /// <summary>True if the player is ready or about to be. Most buttons of the menus are locked then.</summary>
    public bool IsPlayerBound => IsUpdatingPlayerReadyStatus || IsPlayerReady;

    /// <summary>The mode that the team plays now; null while its slot is closed.</summary>
    public MetagameGameMode? ActualGameMode => (_mode ??= new Derived<MetagameGameMode?>(() => ActualGameModeSlot?.GetActiveGameMode(Clock.Now()), isPatient: false)).Value;

    /// <summary>The kind of mode that the team has chosen.</summary>
    public GameModeType SelectedGameModeType => ActualGameMode?.Type ?? GameModeType.Solo;

    /// <summary>The slot of the play menu that the team has chosen.</summary>
    public MetagameGameModeSlot? ActualGameModeSlot =>
        Config.GameModeConfig.GetGameModeSlot(Data.GameMode, ActualTeam.TeamGameModeSlotsGroup ?? (Data.GameMode.Length > 0 ? MetagameGameModeConfig.SlotsAny : Account.GetGameSlotsAbGroup()));

    public bool IsAnySlotAvailable => ActualGameMode is not { } mode || mode.TeamSize == 1 || ActualTeam.Size < mode.TeamSize;

    private string PlayerId => Account.Player.Data.Id;

    public string ActualTeamTeamGameModeSlotsGroup() => ActualTeam.TeamGameModeSlotsGroup ?? Account.GetGameSlotsAbGroup();

    /// <summary>Applies a team that the server has sent: the player's own team, or one that invites the player.</summary>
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
            // The player stays in the present team until the invitation is accepted.
            _invitation = data;
            NotifyObservers();
            return;
        }

        if (_invitation?.Id == data.Id)
            _invitation = null;

        // An invitation was withdrawn, or the player has declined it. The server sends the player's own team next.
        if (Account.IsTeamUpSidebarEnabled && data.Members.Count == 0)
        {
            NotifyObservers();
            return;
        }

        var team = data.Clone();
        if (team.Members.Count == 1 && ActualGameMode?.Type.IsEventGameMode() == true)
            team.GameMode = GameModeType.Event.GameModeString();

        // Keep the previous team if nothing has changed, so that observers can still compare with it.
        if (team.Equals(Data))
        {
            NotifyObservers();
            return;
        }

        if (ActualTeam.IsValid && ActualTeam.Me?.Status != TeamMemberStatus.Invited)
            _previous = Data;

        Replace(team);
    }

    /// <summary>Changes the team's mode in this client, before the server confirms it.</summary>
    public void ChangeGameMode(GameModeType gameModeType, string gameModeSlotsGroup)
    {
        (_previous, var team) = (_previous.Clone(), Data.Clone());
        (_previous.GameMode, _previous.GameModeSlotsGroup) = (team.GameMode, team.GameModeSlotsGroup);
        (team.GameMode, team.GameModeSlotsGroup) = (gameModeType.GameModeString(), gameModeSlotsGroup);
        Replace(team);
    }

    /// <summary>Notifies observers that the active modes of the play menu have changed.</summary>
    public void UpdateGameModes() => NotifyObservers();

    public void SetAskToJoinPending(AskToJoinTeam request)
    {
        // A player with "do not disturb" should not find a long list of requests later, so only the latest is kept.
        _wishes.RemoveAll(wish => PlayerPreferences.IsTeamUpDoNotDisturb || wish.RequesterPlayerId == request.RequesterPlayerId);
        _wishes.Add(request);
        NotifyObservers();
    }

    /// <summary>Removes the request of a player who no longer wants to join.</summary>
    public void ForgetWish(string playerId)
    {
        if (_wishes.RemoveAll(wish => wish.RequesterPlayerId == playerId) > 0)
            NotifyObservers();
    }

    /// <summary>True if this player is waiting for an answer to a request to join the team.</summary>
    public bool IsAskingToJoin(string playerId) => Known(_wishes).Exists(wish => wish.RequesterPlayerId == playerId);

    /// <summary>Removes an invitation after it was answered.</summary>
    /// <param name="playerId">The id of the player who has sent it; null removes all invitations and requests to join.</param>
    public void SetTeamUpInvitationConsumed(string? playerId = null)
    {
        var isAnswered = playerId == null && _wishes.RemoveAll(static _ => true) > 0;
        if (_invitation is { OwnerId: var inviter } && (playerId == null || inviter == playerId))
            (_invitation, isAnswered) = (null, true);

        // Without the team's side bar, an invitation stays until the server's reply. An observer that has just declined it would do so again, without end.
        if (isAnswered)
            NotifyObservers();
    }

    /// <summary>The open invitation and all requests to join.</summary>
    internal IReadOnlyList<object?> Questions => [_invitation, .. _wishes];

    /// <summary>Removes questions from before a login. The server repeats those at the login that are still open.</summary>
    internal void Forget(IReadOnlyList<object?> questions)
    {
        var hasEnded = _wishes.RemoveAll(IsOld) > 0;
        if (_invitation != null && IsOld(_invitation))
            (_invitation, hasEnded) = (null, true);

        if (hasEnded)
            NotifyObservers();

        bool IsOld(object question) => questions.Contains(question, ReferenceEqualityComparer.Instance);
    }

    public void OnFindMatch(FindMatchAnswer match)
    {
        _match = match;
        NotifyObservers();
    }

    /// <summary>Returns the match that was found for the team, and forgets it.</summary>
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

    private T Known<T>(T value)
    {
        Changes.Read();
        return value;
    }

    private void Replace(Protos.Team team)
    {
        using var _ = Account.Hold();

        // Requests are for one team only. Players who have joined in the meantime need no answer to theirs.
        _wishes.RemoveAll(wish => team.Id != Data.Id || team.Members.Any(member => member.Id == wish.RequesterPlayerId && member.Status != TeamMemberStatus.Invited));
        base.UpdateCache(team);
    }
}
