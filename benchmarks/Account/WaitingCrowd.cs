using System.Diagnostics;
using Backend.Hosting;
using Backend.Matches;
using Game.Account.Connection;
using Game.Account.Matches;
using Game.Account.Modes;
using Protos;

namespace Benchmarks.Account;

/// <summary>Measures how long a full server takes to answer while players, alone and in teams, wait for a match.</summary>
internal sealed class WaitingCrowd : IAsyncDisposable
{
    private const string Key = "key of the rooms";

    /// <summary>The number of simultaneous matches on a machine with eight cores.</summary>
    private const int Matches = 96;

    private const int Seconds = 40;
    private const int SecondsOfLobby = 20;
    private const int SecondsOfMatch = 180;
    private const int MillisecondsBetweenProbes = 10;

    private readonly AccountServer _server;
    private readonly DataGameMode[] _modes;
    private readonly Dictionary<string, TestRoom> _rooms = [];
    private int _seated;
    private volatile bool _isOver;

    private WaitingCrowd(AccountServerOptions options)
    {
        _server = new AccountServer(options with { RoomKey = Key, CountPlaces = static () => Matches });
        _modes = [.. options.Config.ConfigGameMode.Slots.SelectMany(static slot => slot.GameModes).Where(static mode => mode.Key is "solo" or "duo" or "trio")];
    }

    /// <param name="options">The settings of the account server.</param>
    /// <param name="counts">The numbers of players who wait.</param>
    public static async Task Run(AccountServerOptions options, IReadOnlyList<int> counts)
    {
        foreach (var count in counts)
        {
            await using var crowd = new WaitingCrowd(options);
            await crowd.Measure(count);
        }
    }

    public async ValueTask DisposeAsync()
    {
        _isOver = true;
        await _server.DisposeAsync();
    }

    private async Task Measure(int count)
    {
        for (var i = 0; i < Matches; i++)
        {
            var (client, stream) = DuplexStream.CreatePair();
            _server.Accept(stream);
            _ = new TestRoom(this, await ClientConnection.Open(client, new Dictionary<string, string> { [RoomKey.Option] = Key }), i).Run();
        }

        for (var player = 0; player < count;)
        {
            var mode = _modes[player % _modes.Length];
            string[] members = [.. Enumerable.Range(player, Math.Min((int)mode.TeamSize, count - player)).Select(static number => $"waiting {number}")];
            player += members.Length;
            Search(new Party(members[0], members, mode, player % 1000, IMatchmaking.Found) { Origin = $"10.0.{player / 250}.{player % 250}" });
        }

        await Task.Delay(TimeSpan.FromSeconds(2));
        _seated = 0;
        var (times, watch, work) = (new List<double>(), Stopwatch.StartNew(), Environment.CpuUsage.TotalTime);
        while (watch.Elapsed.TotalSeconds < Seconds)
        {
            var begin = Stopwatch.GetTimestamp();
            await _server.Do(static _ => true);
            times.Add(Stopwatch.GetElapsedTime(begin).TotalMilliseconds);
            await Task.Delay(MillisecondsBetweenProbes);
        }

        var share = (Environment.CpuUsage.TotalTime - work) / watch.Elapsed;
        times.Sort();
        Console.WriteLine(FormattableString.Invariant(
            $"{count,5} players wait: median {times[times.Count / 2]:0.0} ms, 99 of 100 within {times[times.Count * 99 / 100]:0.0} ms, longest {times[^1]:0.0} ms, {share:0.00} cores, {_seated} players found a match."));
    }

    /// <summary>Searches until the party has a match, as clients do.</summary>
    private void Search(Party party)
    {
        var search = party;
        search = party with { Ended = End };
        _ = _server.Do(transaction =>
        {
            transaction.Shared<Matchmaking>().Search(search);
            return true;
        });

        void End()
        {
            if (_isOver)
                return;

            _ = _server.Do(transaction =>
            {
                if (transaction.Shared<Matchmaking>().FindMatchToReturnTo(party.PlayerIds[0]) is not { } match)
                {
                    transaction.Shared<Matchmaking>().Search(search);
                    return false;
                }

                _seated += party.PlayerIds.Count;
                lock (_rooms)
                    _rooms[match.MatchId].Add(party.PlayerIds);

                return true;
            });
        }
    }

    /// <summary>A match server that plays one match after the other, and reports once a second.</summary>
    private sealed class TestRoom(WaitingCrowd crowd, ClientConnection connection, int number)
    {
        private readonly List<string> _players = [.. Enumerable.Range(0, 20).Select(player => $"playing {number} {player}")];

        public async Task Run()
        {
            // The matches end one after the other.
            var age = SecondsOfLobby + (SecondsOfMatch * number / Matches);
            try
            {
                for (var turn = 0; !crowd._isOver; turn++)
                {
                    var match = $"{number}/{turn}";
                    lock (crowd._rooms)
                        crowd._rooms[match] = this;

                    for (; age < SecondsOfLobby + SecondsOfMatch; age += Count() > 0 ? 1 : 0)
                    {
                        await IRoomRemote.Over(connection).OfferRoom(Describe(match, hasStarted: age >= SecondsOfLobby));
                        await Task.Delay(TimeSpan.FromSeconds(1));
                    }

                    age = 0;
                    foreach (var player in Describe(match, hasStarted: true).Players)
                        await IMatchRemote.Over(connection).PlayerExitRoom(new PlayerExitArgs { MatchID = match, PlayerID = player.Id });

                    lock (_players)
                        _players.Clear();
                }
            }
            catch (IOException)
            {
                // The server has ended.
            }
        }

        public void Add(IEnumerable<string> players)
        {
            lock (_players)
                _players.AddRange(players);
        }

        private int Count()
        {
            lock (_players)
                return _players.Count;
        }

        private DataRoom Describe(string match, bool hasStarted)
        {
            lock (_players)
                return new DataRoom { Match = new DataMatchInfo { MatchId = match, Address = $":{7000 + number}" }, GameMode = "solo", HasStarted = hasStarted, Players = { _players.Select(static player => new RoomPlayer { Id = player, TeamId = player }) } };
        }
    }
}
