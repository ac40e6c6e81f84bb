using System.Numerics;
using Game.Account.Modes;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Platform.Assets;
using Game.Platform.Geometry;
using Protos;

namespace Game.Match.Flow;

/// <summary>Fills a lobby: gives each player a place, and fills the free places with bots.</summary>
/// <remarks>Bots are added gradually, so that players cannot tell bots from people by their arrival. Late players replace bots.</remarks>
public sealed partial class MatchMaker(MatchReferee referee, GameNetworkServer server)
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial IAssetSystem Assets { get; }

    /// <summary>Greatest distance in world units between members of a team who land together.</summary>
    public const float WithTeam = 20;

    private const string BotTeam = "Bot";
    private const int TicksOfLastTouches = 49;
    private const int TicksTooLateForBots = 6;
    private const int MostBotsPerPlayer = 4;
    private const int MostBotScore = 2500;
    private const int MostSpawnsAtOnce = 3;
    private const float DistanceToTeam = 10;

    /// <summary>
    /// The greatest distance from the middle of the zone at which players who join a running match appear, as a share of the zone's radius.
    /// </summary>
    private const float EntranceRadiusShare = 0.7f;

    private readonly OrderedDictionary<string, List<SceneObject>> _teamMembers = [];
    private readonly List<SceneObject> _allPlayers = [];

    /// <summary>The party of each person, by player id.</summary>
    private readonly Dictionary<string, string> _parties = [];

    /// <summary>The team of each party.</summary>
    private readonly Dictionary<string, string> _joinedTeams = [];

    private readonly PersistentBots _persistentBots = new(server);
    private readonly RandomSource _random = GameCore.GameRandom;
    private int _countPlayers;
    private bool _hasDefaultBots;

    public int MaxTeams { get; set; } = 1;

    /// <summary>All players in the lobby, people and bots.</summary>
    public IReadOnlyList<SceneObject> MatchMakingPlayers => _allPlayers;

    private int TeamSize => referee.TeamManager.TeamSize;

    private int Places => MaxTeams * TeamSize;

    private MatchSpawnerServer Spawner => referee.SpawnerServer!;

    private IEnumerable<SceneObject> Bots => _allPlayers.Where(IsBot);

    private IEnumerable<SceneObject> People => _allPlayers.Where(static player => !IsBot(player));

    /// <summary>The members of a team who are in the lobby.</summary>
    public IReadOnlyList<SceneObject> GetPlayers(string teamId) => _teamMembers.GetValueOrDefault(teamId, []);

    /// <summary>The member of a team near whom its bots land: a person, or else the first bot.</summary>
    public SceneObject? FindLeader(string teamId)
    {
        var team = GetPlayers(teamId);
        return team.Count == 0 ? null : team.FirstOrDefault(static player => !IsBot(player), team[0]);
    }

    /// <summary>
    /// Finds the team for a player who is about to join: that of the party, or a new one. Once people lead as many teams as the match has,
    /// strangers share them.
    /// </summary>
    public string FindTeam(string playerId, string party)
    {
        _parties[playerId] = party;
        if (!_joinedTeams.TryGetValue(party, out var team) || !_teamMembers.ContainsKey(team))
            team = _joinedTeams[party] = _teamMembers.Count < MaxTeams || FindTeamWithoutPeople() != null ? party : FindEmptiestTeam() ?? party;

        if (CountPeople(GetPlayers(team)) < TeamSize)
            return team;

        // Strangers make room for friends until the match begins. Afterwards, a friend in another team is better than a team that is too large.
        return !referee.State.HasStarted() && Arrange(TeamSize, party) ? _joinedTeams[party] : FindEmptiestTeam() ?? team;
    }

    /// <summary>Called each tick of the lobby.</summary>
    /// <param name="ticksToStart">Ticks until the lobby ends.</param>
    /// <param name="lobbyTicks">Length of the whole lobby in ticks.</param>
    public void LobbyUpdate(int ticksToStart, int lobbyTicks)
    {
        AddBots(ticksToStart, lobbyTicks);
        AddGuards(ticksToStart);
        if (ticksToStart > TicksOfLastTouches)
            return;

        if (!_hasDefaultBots)
        {
            _hasDefaultBots = true;
            if (MaxTeams == 2)
                Balance();

            InitializeWithDefaultBots();
        }

        if (ticksToStart <= TicksTooLateForBots)
        {
            GatherTeams();
            return;
        }

        if (_persistentBots.Take(ticksToStart, _allPlayers) is not { Count: > 0 } found)
            return;

        foreach (var (bot, persistent) in Bots.ToArray().Zip(found))
            Replace(bot, persistent);
    }

    /// <summary>Gives a new player a place, if necessary that of a bot.</summary>
    public void AddPlayer(SceneObject player)
    {
        var team = ProfileOf(player).TeamId;
        var isNewTeam = !_teamMembers.ContainsKey(team);
        Join(team, player);
        if (isNewTeam && _teamMembers.Count > MaxTeams && TakeOverTeam(player, team))
            return;

        var members = _teamMembers[team];
        if (members.Count > TeamSize)
        {
            var bot = members.Find(CanLeave);
            if (bot.Exists())
                Displace(bot, player);

            return;
        }

        if (_countPlayers < Places)
        {
            _countPlayers++;
            _allPlayers.Add(player);
            return;
        }

        var leaving = _allPlayers.Where(CanLeave).OrderByDescending(static bot => IsBotTeam(ProfileOf(bot).TeamId)).FirstOrDefault();
        if (leaving.Exists())
            Displace(leaving, player);
        else
            ServerLog.LogError("<MatchMaker> ERROR! botList is empty!");
    }

    /// <summary>Makes the two sides of a deathmatch as equal as parties allow.</summary>
    /// <remarks>Players come one after the other, so the final sizes are known only at the end of the lobby.</remarks>
    public void Balance()
    {
        var most = (People.Count(player => !CanLeave(player)) + 1) / 2;
        while (most < TeamSize && !Arrange(most))
            most++;
    }

    /// <summary>The highest league whose characters bots may play; 0 for all. Assets of later leagues may still be downloading.</summary>
    public int GetMaxLeague() => referee.MatchType.IsTutorialMatch() ? 1 : referee.IsMatchForBeginners || Assets.HasAssetsToDownload ? 2 : 0;

    private static bool IsBot(SceneObject player) => player.GetComponent<PlayerController>() is { IsBot: true };

    /// <summary>
    /// Whether a newcomer can take the place: that of a bot, or of a person who has left for good. The places of players who fell in the
    /// running match are lost.
    /// </summary>
    private bool CanLeave(SceneObject player) =>
        player.Exists() && (IsBot(player) || server.HasLeft(ProfileOf(player).PlayerId)) && player.GetComponent<HealthController>()?.IsReallyDead() != true;

    private static bool IsBotTeam(string teamId) => teamId.Contains(BotTeam, StringComparison.Ordinal);

    private static PlayerProfile ProfileOf(SceneObject player) => player.GetComponent<PlayerController>()!.Profile!;

    private void Join(string team, SceneObject player)
    {
        if (!_teamMembers.TryGetValue(team, out var members))
            _teamMembers.Add(team, members = []);

        members.Add(player);
    }

    /// <summary>The number of places in a team that no newcomer can take.</summary>
    private int CountPeople(IReadOnlyList<SceneObject> team) => team.Count(member => !CanLeave(member));

    private string? FindEmptiestTeam() => _teamMembers.Keys.Where(team => CountPeople(_teamMembers[team]) < TeamSize).MinBy(team => CountPeople(_teamMembers[team]));

    /// <summary>Finds a team that a new party can take over: its people have left for good, or it never had any.</summary>
    private string? FindTeamWithoutPeople() =>
        _teamMembers.FirstOrDefault(team => IsBotTeam(team.Key) ? team.Value.Exists(CanLeave) : team.Value.TrueForAll(CanLeave)).Key;

    /// <summary>Moves parties between teams so that no team has more people than allowed. False if there is no way without splitting a party.</summary>
    /// <param name="coming">The party of a player who is about to join.</param>
    private bool Arrange(int mostPeople, string? coming = null)
    {
        var teams = _teamMembers.Keys.Where(static team => !IsBotTeam(team)).ToList();
        var people = People.Where(player => !CanLeave(player)).ToLookup(player => _parties[ProfileOf(player).PlayerId]);
        string[] parties = [.. people.Select(static party => party.Key).Union(coming == null ? [] : [coming])];
        if (TeamAssignment.Find([.. parties.Select(party => (people[party].Count() + (party == coming ? 1 : 0), teams.IndexOf(_joinedTeams[party])))], teams.Count, mostPeople) is not { } found)
            return false;

        foreach (var (party, team) in parties.Zip(found, (party, team) => (party, teams[team])))
        {
            _joinedTeams[party] = team;
            foreach (var player in people[party].Where(player => ProfileOf(player).TeamId != team))
                Move(player, team);
        }

        FillGaps();
        return true;
    }

    /// <summary>Lets bots move from teams that have become too large to those with free places.</summary>
    private void FillGaps()
    {
        while (_teamMembers.Values.FirstOrDefault(team => team.Count > TeamSize && team.Exists(CanLeave)) is { } full && _teamMembers.FirstOrDefault(team => team.Value.Count < TeamSize).Key is { } open)
            Move(full.Find(CanLeave)!, open);
    }

    private void Move(SceneObject player, string team)
    {
        var (teams, controller) = (referee.TeamManager, player.GetComponent<PlayerController>()!);
        Leave(player);
        controller.UpdateTeamId(team);
        Join(team, player);

        // Bots enter the table of teams when the match begins.
        if (teams.HasTeam(controller.NetId))
        {
            TeamSight.End(player, teams.GetTeamObjects(controller.NetId, strongOnly: false));
            teams.RemovePlayer(controller.NetId);
            teams.AddPlayer(team, controller.NetId);
            TeamSight.Share(player, teams.GetTeamObjects(controller.NetId, strongOnly: false));
        }

        if (Spawner.Sides is var sides && sides.Exists())
            player.GetComponent<MovementController>()?.SyncWarp(sides.GetRandomTeamSpawnPoint(team));
        else if (IsBot(player))
            Place(player, _teamMembers[team][0].Transform.Position);
    }

    private void Leave(SceneObject player)
    {
        var team = ProfileOf(player).TeamId;
        if (_teamMembers.TryGetValue(team, out var members) && members.Remove(player) && members.Count == 0)
            _teamMembers.Remove(team);
    }

    /// <summary>A new party replaces a team without people. Bots that are not replaced yet become members of the party.</summary>
    private bool TakeOverTeam(SceneObject player, string team)
    {
        if (FindTeamWithoutPeople() is not { } former)
            return false;

        var bots = _teamMembers[former].FindAll(CanLeave);
        referee.TeamManager.Rename(former, team);
        Displace(bots[0], player);
        _teamMembers.Remove(former);
        foreach (var bot in bots.Skip(1))
        {
            bot.GetComponent<PlayerController>()!.UpdateTeamId(team);
            Join(team, bot);
        }

        return true;
    }

    /// <summary>Gives a player the place of a bot, or of somebody who has left for good.</summary>
    private void Displace(SceneObject leaving, SceneObject player)
    {
        Leave(leaving);
        player.Transform.Position = FindEntrance(leaving.Transform.Position);
        _allPlayers[_allPlayers.IndexOf(leaving)] = player;
        leaving.GetComponent<MinionCommandController>()?.StrikeDown();
        referee.RemovePlayer(leaving);
        ServerSpawnController.UnSpawn(leaving);
    }

    /// <summary>The place of the bot, unless the fire has reached it or soon will: a new player needs time to look around.</summary>
    private Vector3 FindEntrance(Vector3 place)
    {
        var (center, radius) = (Core.RedZoneHolder.GetSafePosition(), Core.RedZoneHolder.GetSafeRadius() * EntranceRadiusShare);
        return Vector3.DistanceSquared(place, center) < radius * radius ? place : PhysicsHelper.GetRandomPointInPlane(center, radius, _random);
    }

    private void AddBots(int ticksToStart, int lobbyTicks)
    {
        var target = TargetAt(ticksToStart, lobbyTicks);
        while (_countPlayers < target)
        {
            for (var left = Math.Min(_random.Range(1, MostSpawnsAtOnce + 1), Places - _countPlayers); left > 0; left--)
                AddRandomBot();
        }
    }

    /// <summary>How many places are to be taken at a moment: few at first, most in the second half, all of them shortly before the start.</summary>
    private int TargetAt(int ticksToStart, int lobbyTicks)
    {
        const int Ahead = 100;
        if (lobbyTicks == 0)
            return Places;

        var share = ticksToStart / (float)(lobbyTicks + Ahead);
        var left = lobbyTicks * 0.5f < ticksToStart
            ? (lobbyTicks + ticksToStart + Ahead) * 0.5f
            : ticksToStart * lobbyTicks / (float)(lobbyTicks + Ahead) + (1 - share) * ticksToStart;
        return (int)((long)Places * (lobbyTicks - Math.Max(0, (int)left - Ahead)) / lobbyTicks);
    }

    private void AddRandomBot()
    {
        _countPlayers++;
        SceneObject? teammate = null;
        var around = Vector3.Zero;
        if (_teamMembers.Count >= MaxTeams)
        {
            var open = _teamMembers.Where(team => team.Value.Count < TeamSize).ToArray();
            if (open.Length == 0)
                return;

            var team = open.FirstOrDefault(static team => IsBotTeam(team.Key), open[^1]).Value;
            teammate = team[0];
            around = new Vector3(team.Average(static member => member.Transform.Position.X), 0, team.Average(static member => member.Transform.Position.Z));
        }

        var players = referee.PlayersCollection;
        var bot = Spawner.SpawnBot(players.AverageMatchPlayerTrophies(), players.AverageMatchCharTrophies(), GetMaxLeague(), teammate);
        if (!bot.Exists())
            return;

        _allPlayers.Add(bot);
        Join(ProfileOf(bot).TeamId, bot);
        if (!Spawner.Sides.Exists())
            Place(bot, teammate.Exists() ? around : bot.Transform.Position);
    }

    private void Place(SceneObject bot, Vector3 around)
    {
        var place = PhysicsHelper.GetRandomPointInPlane(around, DistanceToTeam, _random);
        if (bot.GetComponent<MovementController>() is { } movement)
            movement.SyncWarp(place);
    }

    /// <summary>Adds a few guards a tick, so that no tick takes long. Those still missing just before the match starts are added at once.</summary>
    private void AddGuards(int ticksToStart)
    {
        var guards = referee.GuardManager;
        if (guards is { CountGuards: 0, TotalGuards: > 0 } && !referee.MatchType.IsTutorialMatch())
            guards.SpawnGuard(1, isUnique: true);

        while (guards.CountGuards < guards.TotalGuards)
        {
            guards.SpawnGuard(Math.Min(guards.TotalGuards - guards.CountGuards, _random.Range(1, MostSpawnsAtOnce + 1)), isUnique: false);
            if (ticksToStart > TicksOfLastTouches)
                return;
        }
    }

    /// <summary>Gives bots the trophies and levels of the people in the match. Up to four bots copy each person.</summary>
    private void InitializeWithDefaultBots()
    {
        var bots = new Queue<SceneObject>(Bots);
        var people = People.OrderByDescending(static player => ProfileOf(player).CharacterLevel).ToArray();
        for (var pass = 0; pass < MostBotsPerPlayer; pass++)
        {
            foreach (var player in people)
            {
                if (bots.TryDequeue(out var bot))
                    Spawner.ResetBotProfile(bot, ProfileOf(player).Score, ProfileOf(player).CharScore, referee.MatchType.IsTutorialMatch() ? -1 : ProfileOf(player).CharacterLevel);
            }
        }

        var players = referee.PlayersCollection;
        foreach (var bot in bots)
            Spawner.ResetBotProfile(bot, players.AverageMatchPlayerTrophies(), Math.Min(players.AverageMatchCharTrophies(), MostBotScore), -1);
    }

    /// <summary>Bots that are far from their leader have no time left to walk there, so they land beside him.</summary>
    private void GatherTeams()
    {
        foreach (var bot in Bots)
        {
            if (!Spawner.Sides.Exists() && FindLeader(ProfileOf(bot).TeamId) is var leader && leader.Exists() && Vector3.DistanceSquared(leader.Transform.Position, bot.Transform.Position) > WithTeam * WithTeam)
                Place(bot, leader.Transform.Position);
        }
    }

    private void Replace(SceneObject bot, PersistentBot persistent)
    {
        var successor = Spawner.SpawnBot(persistent, ProfileOf(bot));
        if (!successor.Exists())
            return;

        if (successor.GetComponent<MovementController>() is { } movement)
            movement.SyncWarp(bot.Transform.Position);

        _allPlayers[_allPlayers.IndexOf(bot)] = successor;
        var team = _teamMembers[ProfileOf(bot).TeamId];
        team[team.IndexOf(bot)] = successor;
        ServerSpawnController.UnSpawn(bot);
    }
}
