using Game.Account.AbTests;
using Game.Account.Configuration;
using Game.Account.Matches;
using Game.Account.Modes;
using Game.Account.Routes;
using Game.Account.Teams;
using Game.Metagame.Connection;
using Game.Metagame.Modes;
using Game.Metagame.Rewards;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.Teams;

/// <summary>Lets the player form teams, and makes sure that the team's mode can be played.</summary>
/// <remarks>Actions that consist of a single request, such as leaving a team, are called on <see cref="ITeams"/> directly.</remarks>
[Listens]
public sealed partial class MetagameTeamClient : IDisposable
{
    private readonly CancellationTokenSource _end = new();
    private readonly Reaction<Turn> _schedule;
    private Turn _turn = new(null, null);

    public MetagameTeamClient()
    {
        Pushes.Subscribe(ITeams.CharacterChanged, push => Cache.OnChangeChar(push));
        Pushes.Subscribe(ITeams.Updated, team => Take(team).Forget());
        Pushes.Subscribe(IMatchmaking.FoundForTeam, match => Cache.OnFindMatch(match));
        Pushes.Subscribe(ITeams.Asked, request => Cache.SetAskToJoinPending(request));
        Pushes.Subscribe(ITeams.AskedNoMore, player => Cache.ForgetWish(player.Parameter));

        // Slot and mode are read in a single value, so that a reaction never sees a new slot with the old mode.
        var turn = new Derived<Turn>(() => Cache.ActualGameModeSlot is { } slot ? new Turn(slot.Key, slot.GetActiveGameMode(Now)?.StartsAt) : new Turn(null, null), isPatient: false);
        _schedule = new Reaction<Turn>(null, () => turn.Value, OnTurn);
    }

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial InFlight InFlight { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }
    [Dependency] private partial GameModeSchedule Schedule { get; }
    [Dependency] private static partial IMetagameClient Pushes { get; }
    [Dependency] private static partial IMetagameConfigClient? Configs { get; }
    [Dependency] private static partial ITeams Teams { get; }
    [Dependency] private static partial IPresence Presence { get; }
    [Dependency] private static partial IGameModes GameModes { get; }

    private MetagameTeamCache Cache => Caches.TeamCache;

    private MetagameGameModeConfig Modes => Caches.Account.Config.GameModeConfig;

    private string SlotsGroup => Caches.Account.GetGameSlotsAbGroup();

    private long Now => Caches.Clock.Now();

    /// <summary>Tells other players that the player is back in the menus, and loads the player's team.</summary>
    public async Task SetPlayerOnline() => await Take((await Presence.SetPlayerOnline(new DefaultArgs())).Team);

    public Task SendReady()
    {
        var region = PlayerPreferences.Region is "auto" ? PlayerPreferences.AutoRegion : PlayerPreferences.Region;
        return SendStatus(() => Teams.SetStatusReady(new SetStatusReadyArgs { Region = region }));
    }

    public Task SendNotReady() => SendStatus(static () => Teams.SetStatusNotReady(new DefaultArgs()));

    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<Protos.Team> CreateTeam(GameModeType gameMode)
    {
        var answer = await Teams.Create(new CreateTeamArgs { GameMode = FindKey(gameMode) });
        Cache.UpdateCache(answer.Team);
        if (gameMode.IsEventGameMode())
            Cache.ChangeGameMode(gameMode, SlotsGroup);

        return answer.Team;
    }

    /// <summary>Joins the team with this code.</summary>
    /// <exception cref="RequestException">There is no such team, or it is full.</exception>
    public Task Join(string code) => InFlight.Once(new OtherTeam(code), () => Teams.Join(new JoinTeamArgs { TeamId = code }));

    /// <summary>Reveals a new mode to the player, and claims the present for it.
    /// Does nothing while the player visits a team with other modes.</summary>
    /// <param name="gameMode">The key of the mode; empty for that of the first slot.</param>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<CollectedRewards> RevealGameMode(string gameMode)
    {
        if (Cache.ActualTeamTeamGameModeSlotsGroup() != SlotsGroup)
            return CollectedRewards.None;

        var key = gameMode.Length > 0 ? gameMode : Modes.FallbackGameModeSlot(SlotsGroup)?.GetActiveGameMode(Now)?.Key ?? "";
        return Rewards.AddRewardsToCaches(Caches, (await GameModes.RevealGameMode(new RevealGameModeArgs { GameMode = key })).Rewards);
    }

    /// <summary>Uncovers a new mode that the player already knows from a friend's team or another device, and claims the present for it.</summary>
    public async Task Uncover(MetagameGameModeSlot slot)
    {
        if (Schedule.GetGameModeTag(slot) != GameModeTag.New || Cache.ActualTeamTeamGameModeSlotsGroup() != SlotsGroup)
            return;

        // The connection may be silenced during a match. Until the present is here, the mode stays covered, so that the player can still claim it.
        await GameTask.Until(static () => !Pushes.IsSilenced, _end.Token);
        try
        {
            if (!slot.IsEventSlot)
                await RevealGameMode(slot.GetActiveGameMode(Now)?.Key ?? "");

            Schedule.SeeGameMode(slot);
        }
        catch (RequestException failure)
        {
            Log.Warning($"The new mode in {slot.Key} stays covered: {failure.Message}");
        }
    }

    /// <returns>The reason why the player cannot invite this friend. The request was only sent if there is none.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<TeamInviteObstacle> InviteFriendToTeam(string friendId, OnlineStatus friendOnlineStatus)
    {
        var obstacle = FindObstacle(friendId, friendOnlineStatus);
        if (obstacle != TeamInviteObstacle.None)
            return obstacle;

        Cache.InviteHistory.InviteFriend(friendId);
        await Teams.InviteFriend(new InviteFriendToTeamArgs { FriendId = friendId });
        return obstacle;
    }

    /// <returns>The id of the team, which does not allow the player to join yet; empty if the request failed.</returns>
    public async Task<string> AskToJoinTeam(string playerId)
    {
        var self = Caches.Account.Player.Data;
        try
        {
            return (await Teams.AskToJoin(new AskToJoinTeam { RequesteePlayerId = playerId, RequesterPlayerId = self.Id, RequesterPlayerName = self.Name, Trophies = self.Trophies })).TeamId;
        }
        catch (RequestException failure)
        {
            Log.Error($"<MetagameTeamClient> {{AskToJoinTeam}} Failed. Code {failure.Code} | Msg: {failure.Message}");
            return "";
        }
    }

    /// <summary>Changes the team's mode. Does nothing if the player is not the team's leader.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task ChangeGameMode(GameModeType gameModeType)
    {
        var group = SlotsGroup;
        if (Cache.ActualTeam.Owner is not { IsLocalPlayer: true } || Modes.GetGameModeSlot(gameModeType.GameModeString(), group) is not { } slot || slot.GetActiveGameMode(Now) is not { } mode)
            return;

        await Teams.SetGameMode(new SetGameModeArgs { GameMode = FindKey(mode.Type) });
        if (mode.Type.IsEventGameMode() || GameModeExtensions.GetModeFromString(Cache.ActualTeam.TeamGameMode).IsEventGameMode())
            Cache.ChangeGameMode(mode.Type, group);
    }

    public void Dispose()
    {
        _end.Cancel();
        _schedule.Dispose();
        Pushes.Unsubscribe(ITeams.CharacterChanged);
        Pushes.Unsubscribe(ITeams.Updated);
        Pushes.Unsubscribe(IMatchmaking.FoundForTeam);
        Pushes.Unsubscribe(ITeams.Asked);
        Pushes.Unsubscribe(ITeams.AskedNoMore);
    }

    /// <summary>The server's key of a mode. Event modes have none: the server uses the key of the solo mode.</summary>
    private string FindKey(GameModeType mode) =>
        Modes.GetGameModeSlot((mode.IsEventGameMode() ? GameModeType.Solo : mode).GameModeString(), SlotsGroup)?.GetActiveGameMode(Now)?.Key ?? "";

    private TeamInviteObstacle FindObstacle(string friendId, OnlineStatus status) =>
        status is OnlineStatus.Newer or OnlineStatus.Older or OnlineStatus.OtherStack ? TeamInviteObstacle.DifferentVersion
        : Cache.ActualTeam is { IsValid: true, Owner.IsLocalPlayer: false } ? TeamInviteObstacle.NotLeader
        : Cache.InviteHistory.IsInviteOnCooldown(friendId) ? TeamInviteObstacle.Cooldown
        : TeamInviteObstacle.None;

    /// <summary>Sends a change of the ready status, unless another one has not been answered yet.</summary>
    private async Task SendStatus(Func<Task> send)
    {
        if (Cache.IsUpdatingPlayerReadyStatus)
            return;

        Cache.IsUpdatingPlayerReadyStatus = true;
        try
        {
            await send();
        }
        catch (RequestException failure)
        {
            Log.Error($"<MetagameTeamClient> Failed to tell whether the player is ready. Code {failure.Code} | Msg: {failure.Message}");
        }
        finally
        {
            Cache.IsUpdatingPlayerReadyStatus = false;
        }
    }

    /// <summary>Applies a team. If it uses another configuration than this client, that one is loaded first.</summary>
    private async Task Take(Protos.Team? team)
    {
        if (Configs?.GetHash() is { Length: > 0 } own && team?.ConfigHash is { Length: > 0 } theirs && own != theirs)
        {
            try
            {
                Caches.Account.Config.UpdateConfig(await Configs.GetMetagameConfig(theirs), Now);
            }
            catch (RequestException failure)
            {
                Log.Error($"<MetagameTeamClient> The configuration of the team is not to be had: {failure.Message}");
            }
        }

        Cache.UpdateCache(team);
    }

    private void OnTurn(Turn turn)
    {
        var before = _turn;
        _turn = turn;
        if (turn.Slot == null || turn.Slot != before.Slot)
            return;

        Cache.UpdateGameModes();
        FollowSchedule(Cache.ActualGameModeSlot!).Forget();
    }

    /// <summary>Selects a mode that the team can play, after the active mode of its slot has changed.</summary>
    private async Task FollowSchedule(MetagameGameModeSlot slot)
    {
        var (now, team, before) = (Now, Cache.ActualTeam, slot.GetPreviousGameMode(Now));
        if (slot.GetActiveGameMode(now) is not { } active || team.Size > active.TeamSize)
        {
            active = Modes.GetSlots(Cache.ActualTeamTeamGameModeSlotsGroup())
                .Where(other => GameModeRules.IsOpen(Caches.Account, other))
                .Select(other => other.GetActiveGameMode(now))
                .FirstOrDefault(mode => mode != null && mode.TeamSize >= Math.Max(team.Size, before?.TeamSize ?? 0));
        }

        try
        {
            if (active == null)
                await Teams.Leave(new DefaultArgs());
            else if (team.Owner is { IsLocalPlayer: true })
                await ChangeGameMode(active.Type);
            else
                Cache.ChangeGameMode(active.Type, Cache.ActualTeamTeamGameModeSlotsGroup());
        }
        catch (RequestException failure)
        {
            Log.Error($"<MetagameTeamClient> The team cannot play on: {failure.Message}");
            Teams.Leave(new DefaultArgs()).Forget();
        }
    }

    private sealed record OtherTeam(string Code);

    /// <summary>A slot and the start of its active mode in Unix seconds.</summary>
    private sealed record Turn(string? Slot, long? StartsAt);
}
