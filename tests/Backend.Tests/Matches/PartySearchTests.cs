using Backend.Hosting;
using Backend.Matches;
using Backend.Storage;
using Game.Account.Configuration;
using Game.Account.Matches;
using Game.Account.Modes;
using Protos;

namespace Backend.Tests.Matches;

/// <summary>Tests the search for matches with random crowds in each mode of the game: parties who come late, change their minds or never arrive.</summary>
public sealed class PartySearchTests : ServerTest
{
    private const int Crowds = 60;
    private const int LastSearch = 30;
    private const int SecondsOfSearch = 21;

    private static readonly int[] Sizes = [1, 2, 3, 5, 10, 20];

    private static readonly Dictionary<string, DataGameMode> Content =
        ((ConfigGameInfo)EditedJson.Read("modes-account.json", System.IO.File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "modes-account.json")), new EditedFormat(ConfigGameInfo.Descriptor)))
            .ConfigGameMode.Slots.SelectMany(static slot => slot.GameModes).ToDictionary(static mode => mode.Key);

    public static TheoryData<string> Modes => [.. Content.Keys];

    [Theory]
    [MemberData(nameof(Modes))]
    public async Task Each_party_finds_a_match_that_lets_it_in_and_has_room_for_it_in_one_team(string key)
    {
        var (mode, matches) = (Content[key], 0);
        for (var seed = 0; seed < Crowds; seed++)
        {
            var (random, servers, asked) = (new Random(seed), new List<MatchServer>(), RoomsWanted);
            var crowd = CreateCrowd(random, seed, Sizes[seed % Sizes.Length], mode).ToArray();
            for (var second = 0; second < LastSearch + SecondsOfSearch; second++)
            {
                Wait(seconds: 1);
                await Server.Do(transaction =>
                {
                    var matchmaking = transaction.Shared<Matchmaking>();
                    foreach (var group in crowd)
                        Act(group, matchmaking, second);

                    for (; asked < RoomsWanted; asked++)
                        servers.Add(new MatchServer(new RoomSession(transaction.World), $"match {matches++}"));

                    foreach (var server in servers)
                    {
                        server.Act(transaction, second, () => $"match {matches++}");
                        if (matchmaking.Find(server.MatchId) is { HasStarted: false, Mode: not null } room)
                            Assert.True(Fit([.. room.Parties.Select(party => party.PlayerIds.Count(room.IsExpected)).OrderDescending()], [.. Enumerable.Repeat((int)mode.TeamSize, (int)mode.TotalTeams)]));
                    }

                    return true;
                });
            }

            await Server.Do(transaction =>
            {
                servers.ForEach(server => transaction.Shared<Matchmaking>().Close(server.Session));
                return true;
            });

            void Act(Group group, Matchmaking matchmaking, int second)
            {
                if (group.LeavesAt == second)
                {
                    // The others have to leave with their leader.
                    matchmaking.GoHome(group.Players[0]);
                    servers.ForEach(server => server.Coming.RemoveAll(player => group.Players.Contains(player.Id)));
                    group.SearchesAt = second + random.Next(1, 3);
                }

                if (group.SearchesAt == second)
                {
                    (group.FormerMatchId, group.MatchId) = (group.MatchId, null);
                    matchmaking.Search(new Party($"team of {group.Players[0]}", group.Players, mode, Score: 0, IMatchmaking.FoundForTeam) { Tries = 3 });
                }

                // By the next second, the match server has reported who is gone.
                if (group.MatchId != null && group.SearchesAt <= second && group.FoundAt == second - 1)
                    Assert.All(group.Players, player => Assert.Equal(group.MatchId, matchmaking.FindMatchToReturnTo(player)?.MatchId));

                if (group.SearchesAt > second || group.MatchId != null)
                    return;

                // Players who have left a running match belong to it until they get another one.
                var match = matchmaking.FindMatchToReturnTo(group.Players[0])?.MatchId;
                group.MatchId = match != null && match == group.FormerMatchId && matchmaking.Find(match) is { HasStarted: true } ? null : match;
                Assert.True(group.MatchId != null || second < group.SearchesAt + SecondsOfSearch, $"Crowd {seed}: {group.Players.Length} players find no match.");
                if (group.MatchId == null)
                    return;

                group.FoundAt = second;
                if (random.Next(5) > 0)
                    servers.Find(server => server.MatchId == group.MatchId)!.Coming.AddRange(group.Players.Select(player => (player, second + random.Next(1, 7))));

                if (random.Next(4) == 0 && second < LastSearch - 10)
                    group.LeavesAt = second + random.Next(1, 8);
            }
        }
    }

    private static IEnumerable<Group> CreateCrowd(Random random, int seed, int people, DataGameMode mode)
    {
        while (people > 0)
        {
            var size = random.Next(1, Math.Min(people, (int)mode.TeamSize) + 1);
            yield return new Group([.. Enumerable.Range(0, size).Select(member => $"{seed}.{people}.{member}")]) { SearchesAt = random.Next(10) };
            people -= size;
        }
    }

    /// <summary>Tries all ways to distribute the parties over the teams.</summary>
    private static bool Fit(ReadOnlySpan<int> parties, int[] free)
    {
        if (parties.IsEmpty || parties[0] <= 1)
            return parties.ToArray().Sum() <= free.Sum();

        foreach (var places in free.Distinct().ToArray())
        {
            int[] left = [.. free];
            left[Array.IndexOf(free, places)] -= parties[0];
            if (places >= parties[0] && Fit(parties[1..], left))
                return true;
        }

        return false;
    }

    /// <summary>Friends who search together. The first one leads them.</summary>
    private sealed class Group(string[] players)
    {
        public string[] Players => players;
        public int SearchesAt { get; set; }
        public int LeavesAt { get; set; } = -1;
        public int FoundAt { get; set; }
        public string? FormerMatchId { get; set; }
        public string? MatchId { get; set; }
    }

    /// <summary>A match server whose lobbies last 12 seconds, and its matches 15.</summary>
    private sealed class MatchServer(RoomSession session, string matchId)
    {
        private readonly HashSet<string> _players = [];
        private int _openedAt = int.MaxValue;

        public RoomSession Session => session;
        public string MatchId { get; private set; } = matchId;

        /// <summary>The players on their way here, and the second at which each arrives.</summary>
        public List<(string Id, int At)> Coming { get; } = [];

        public void Act(Transaction transaction, int second, Func<string> createId)
        {
            var accounts = new RoomHandler(new RoomCall(transaction, session));
            _players.UnionWith(Coming.Where(player => player.At <= second).Select(static player => player.Id));
            Coming.RemoveAll(player => player.At <= second);
            if (_openedAt < second - 27)
            {
                foreach (var player in _players)
                    World.Complete("result", accounts.PlayerExitRoom(new PlayerExitArgs { MatchID = MatchId, PlayerID = player }));

                _players.Clear();
                Coming.Clear();
                (MatchId, _openedAt) = (createId(), int.MaxValue);
            }
            else if (_players.Count > 0)
                _openedAt = Math.Min(_openedAt, second);

            var answer = World.Complete("offer", accounts.OfferRoom(new DataRoom
            {
                Match = new DataMatchInfo { MatchId = MatchId, Address = ":7001" },
                HasStarted = _openedAt < second - 12,
                Players = { _players.Select(static player => new RoomPlayer { Id = player }) },
            }));
            _players.ExceptWith(answer.GonePlayerIds);
        }
    }
}
