/*
 * Measures how many ordinary players still get matches, connections or clan applications while a
 * crowd takes as many as it can from an AccountServer in the same process. Run picks scenarios by
 * name and gives each one a fresh CrowdAttacks with its own server and clock. Clients go through
 * Connect, which hands the server one end of an in-memory stream pair and a pretended address. In
 * the match scenarios, TestRoom loops list their matches in the shared _rooms, and each Visitor
 * learns a match id by a push and looks it up there. Disposal cancels _end, which the background
 * loops check.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using Backend.Clans;
using Backend.Hosting;
using Backend.Storage;
using Game.Account.Clans;
using Game.Account.Connection;
using Game.Account.Matches;
using Game.Account.Routes;
using Protos;

namespace Benchmarks.Account;

/// <summary>
/// Simulates an attacker with thousands of accounts or addresses who takes limited resources of a server, and counts how many other players
/// still get them.
/// </summary>
/// <remarks>Everything runs in this process, where each player can have any address and time can pass faster.</remarks>
internal sealed class CrowdAttacks : IAsyncDisposable
{
    private const string RoomKey = "key of the rooms";
    /// <summary>An address that many normal players share.</summary>
    private const string School = "192.0.2.1";

    /// <summary>The number of simultaneous matches on a machine with one core.</summary>
    private const int Matches = 12;

    private const int Places = 20;
    /// <summary>
    /// These durations are in simulated seconds, because Wait divides them by the clock's speed. At
    /// speed 10, a lobby of 20 seconds takes 2 real ones.
    /// </summary>
    private const int SecondsOfLobby = 20;
    private const int SecondsOfMatch = 200;
    private const int SecondsOnTheWay = 2;
    private const int SecondsBetweenMatches = 10;
    /// <summary>
    /// How long Search waits for a match to be pushed. Play pauses one more second before it
    /// searches again, so a vain try costs about 9 seconds.
    /// </summary>
    private const int SecondsOfPatience = 8;
    private const int SecondsOfAttack = 400;

    /// <summary>
    /// Both the server's limit and the measure of the crowd, which makes 1.5 times as many
    /// attempts, 15,000.
    /// </summary>
    private const int Connections = 10_000;
    /// <summary>
    /// Two addresses together send twice this number, so each of them sends 50 applications.
    /// </summary>
    private const int MostApplications = 50;

    /// <summary>
    /// AddressOf is called only for villains, so its result does not matter where their number is
    /// 0. With 200 villains, the third part of the address runs from 0 to 199 and stays valid.
    /// </summary>
    private static readonly (string Name, int Honest, int Pupils, int Villains, Func<int, string> AddressOf)[] MatchAttacks =
    [
        ("matches: nobody attacks", 40, 0, 0, static _ => ""),
        ("matches: 100 accounts never come", 40, 0, 100, static _ => "10.0.0.6"),
        ("matches: 200 addresses never come", 40, 0, 200, static i => $"10.0.{i}.6"),
        ("matches: a school of 100", 10, 100, 0, static _ => ""),
        ("matches: both", 10, 100, 100, static _ => "10.0.0.6"),
    ];

    /// <summary>
    /// An empty address means that there is no crowd. In the IPv6 case the index becomes the fourth
    /// group in hexadecimal, so 255 gives 2001:db8:0:ff::1: each attempt has its own /64 within one
    /// /48. In the IPv4 case, 15,000 attempts make 75 for each address.
    /// </summary>
    private static readonly (string Name, Func<int, string> AddressOf)[] ConnectionAttacks =
    [
        ("connections: nobody attacks", static _ => ""),
        ("connections: one IPv6 network", static i => $"2001:db8:0:{i % 65536:x}::1"),
        ("connections: 200 IPv4 addresses", static i => $"10.0.{i % 200}.6"),
    ];

    private readonly FastClock _clock;
    private readonly AccountServer _server;
    /// <summary>
    /// The rooms by the id of their current match. TestRoom.Run adds and removes the entries, and
    /// Search turns a pushed id into a room with them.
    /// </summary>
    private readonly ConcurrentDictionary<string, TestRoom> _rooms = [];
    private readonly CancellationTokenSource _end = new();

    private CrowdAttacks(AccountServerOptions options, double speed)
    {
        // The server and the simulated players must share this clock, or their time limits would
        // pass at different rates.
        _clock = new FastClock(speed);
        _server = new AccountServer(options with { Clock = _clock, RoomKey = RoomKey, CountPlaces = static () => Matches });
    }

    /// <param name="part">Runs only attacks whose names contain this text.</param>
    /// <param name="options">The settings of the account server.</param>
    public static async Task Run(string part, AccountServerOptions options)
    {
        // The comparison is case-sensitive, and an empty text selects everything. For example,
        // "nobody" runs the first scenario of both tables.
        foreach (var attack in MatchAttacks.Where(attack => attack.Name.Contains(part, StringComparison.Ordinal)))
        {
            // At speed 10, the 400 seconds take about 40 real ones. The server is disposed at the
            // end of each turn, so scenarios do not influence each other.
            await using var server = new CrowdAttacks(options, speed: 10);
            await server.AttackMatches(attack.Name, attack.Honest, attack.Pupils, attack.Villains, attack.AddressOf);
        }

        foreach (var attack in ConnectionAttacks.Where(attack => attack.Name.Contains(part, StringComparison.Ordinal)))
        {
            // The new AccountLimits replaces the whole object from the options, so limits not
            // named here have the defaults of that class.
            await using var server = new CrowdAttacks(options with { Limits = new AccountLimits { Connections = Connections, NewAccounts = new RateLimit(1000, 1) } }, speed: 1);
            await server.AttackConnections(attack.Name, attack.AddressOf);
        }

        if ("applications to a clan".Contains(part, StringComparison.Ordinal))
        {
            // The copy keeps the changed clan settings away from the caller's options, since
            // "with" alone would share the same Config object.
            var config = options.Config.Clone();
            (config.ConfigClan.MinPlayerLeague, config.ConfigClan.FeatureUnlocked) = (0, "");
            await using var server = new CrowdAttacks(options with { Config = config }, speed: 1);
            await server.AttackClan();
        }
    }

    public async ValueTask DisposeAsync()
    {
        // Cancelling comes first, so that the loops of rooms and villains find the end when they
        // next check. Nobody awaits these loops, and they can still read IsCancellationRequested
        // after the source is disposed.
        await _end.CancelAsync();
        await _server.DisposeAsync();
        _end.Dispose();
    }

    /// <summary>
    /// Gives each player a different address; the last part stays below 250. Player 260 gets
    /// 198.51.1.10.
    /// </summary>
    private static string HomeOf(int player) => $"198.51.{player / 250}.{player % 250}";

    private async Task AttackMatches(string name, int honest, int pupils, int villains, Func<int, string> addressOf)
    {
        // The rooms must be there before anybody searches. Their loops run in the background until
        // the server is disposed or a request fails.
        for (var i = 0; i < Matches; i++)
            _ = new TestRoom(this, await Connect("", new Dictionary<string, string> { [Backend.Hosting.RoomKey.Option] = RoomKey }), i).Run();

        // Villains start before the other players log in, so they have a head start in the
        // competition for places.
        for (var i = 0; i < villains; i++)
            _ = NeverCome((await LogIn(addressOf(i))).Connection);

        // Ticks can be added directly because FastClock counts its timestamps in TimeSpan ticks.
        // The time for the logins below is part of the period.
        var ends = _clock.GetTimestamp() + TimeSpan.FromSeconds(SecondsOfAttack).Ticks;
        var homes = await Task.WhenAll(Enumerable.Range(0, honest).Select(async i => await LogIn(HomeOf(i))));
        var school = await Task.WhenAll(Enumerable.Range(0, pupils).Select(async _ => await LogIn(School)));
        await Task.WhenAll(homes.Concat(school).Select(player => Play(player, ends)));
        Console.Write($"{name,-36}");
        Tell("others", homes);
        Tell("pupils", school);
        Console.WriteLine();

        void Tell(string who, Visitor[] players)
        {
            if (players.Length == 0)
                return;

            // Sorted, so that the last element is the longest wait: 1, 2 and 9 seconds give an
            // average of 4.0 and at most 9. Searches without success are not in the list.
            double[] waits = [.. players.SelectMany(static player => player.Waits).Order()];
            // DefaultIfEmpty gives an average of 0 when nobody entered a match, where Average
            // alone would throw.
            var company = players.SelectMany(static player => player.Company).DefaultIfEmpty().Average();
            Console.Write(FormattableString.Invariant($" {who}: {players.Count(static player => player.Waits.Count > 0)} of {players.Length} found {waits.Length} matches after {waits.DefaultIfEmpty().Average():0.0} s, at most {waits.LastOrDefault():0} s, {company:0.0} players in each."));
        }
    }

    /// <summary>Plays one match after the other, and retries when there is none.</summary>
    private async Task Play(Visitor player, long ends)
    {
        // A random delay, so that not all players start at the same moment.
        await Wait(Random.Shared.Next(SecondsOfMatch));
        while (_clock.GetTimestamp() < ends)
        {
            // Taken once before all tries, so that the recorded wait includes the vain searches
            // and the pauses between them.
            var begin = _clock.GetTimestamp();
            TestRoom? room;
            while ((room = await Search(player)) == null)
            {
                if (_clock.GetTimestamp() > ends)
                    return;

                await Wait(1);
            }

            // Recorded before the player travels to the room, so a match counts as found even if
            // Enter then refuses the player.
            player.Waits.Add(_clock.GetElapsedTime(begin).TotalSeconds);
            await Wait(SecondsOnTheWay);
            // Enter returns only when the match is over, which keeps the player busy for its whole
            // length. A refusal gives null at once and adds no company.
            if (await room.Enter(player) is { } company)
                player.Company.Add(company);

            await Wait(SecondsBetweenMatches);
        }
    }

    private async Task<TestRoom?> Search(Visitor player)
    {
        // Listening must begin before the request, because the match arrives as a push that can
        // come before FindMatch returns.
        var found = player.Listen();
        await IMatchmaking.Over(player.Connection).FindMatch(new FindMatchArgs { GameMode = "solo" });
        await Task.WhenAny(found, Wait(SecondsOfPatience));
        // The result is null when patience ran out, and also when the room has already removed the
        // match from _rooms.
        return found.IsCompletedSuccessfully ? _rooms.GetValueOrDefault(found.Result) : null;
    }

    /// <summary>Requests a place in a match all the time, but never joins it.</summary>
    private async Task NeverCome(ClientConnection villain)
    {
        while (!_end.IsCancellationRequested)
        {
            try
            {
                await IMatchmaking.Over(villain).FindMatch(new FindMatchArgs { GameMode = "solo" });
            }
            catch (Exception failure) when (failure is RequestException or IOException)
            {
                // One failed request ends this villain for good. The task is not awaited, so
                // nobody would see the exception.
                return;
            }

            await Wait(3);
        }
    }

    private async Task AttackConnections(string name, Func<int, string> addressOf)
    {
        // Each phone has two connections, for the account and for the clan's chat. One player in twenty has not finished the first match yet.
        const int Honest = 100, Phones = 1000;
        // The connections are kept in order to count at the end how many of them the server has
        // closed. They must be open before the crowd comes.
        var phones = new List<ClientConnection>();
        for (var i = 0; i < 2 * Phones; i++)
            phones.Add((await LogIn(School, hasPlayed: i % 20 > 0)).Connection);

        // An empty address ends the loop before its first turn. Accepted connections are not
        // closed here, so they go on taking places during the count below.
        for (var i = 0; addressOf(i).Length > 0 && i < 1.5 * Connections; i++)
        {
            try
            {
                await LogIn(addressOf(i));
            }
            catch (Exception failure) when (failure is RequestException or IOException or InvalidDataException)
            {
                // The attacker has reached the server's limits.
            }
        }

        var getIn = 0;
        for (var i = 0; i < Honest; i++)
        {
            try
            {
                // A player counts only after both the connection and the login have succeeded.
                await LogIn(HomeOf(i));
                getIn++;
            }
            catch (Exception failure) when (failure is RequestException or IOException or InvalidDataException)
            {
                // This player could not log in and is not counted.
            }
        }

        Console.WriteLine($"{name,-36} {getIn} of {Honest} others get in, {phones.Count(static phone => phone.Ended.IsCompleted)} of {phones.Count} connections of phones with one address are lost.");
    }

    private async Task AttackClan()
    {
        const int Honest = 20;
        // Writes the clan directly into the server's storage, so that no player has to found it by
        // a request.
        await _server.Do(static transaction =>
        {
            new ClanBook(transaction).Add(new ClanRecord { Id = "otters", Name = "Otters", Language = "en", AllowApplication = true, Members = { new MemberRecord { PlayerId = "owner", Rank = "owner" } } });
            return true;
        });
        // Honest players apply first, so the final count shows whether the later applications have
        // displaced theirs.
        var applicants = new List<string>();
        for (var i = 0; i < Honest; i++)
            applicants.Add(await Apply(HomeOf(i)));

        for (var i = 0; i < 2 * MostApplications; i++)
            await Apply($"10.0.{i % 2}.6");

        var left = await _server.Do(transaction => new ClanBook(transaction).Find("otters")!.Applications.Count(application => applicants.Contains(application.PlayerId)));
        Console.WriteLine($"{"applications to a clan",-36} {left} of {Honest} of honest players are left after two addresses have sent {2 * MostApplications}.");

        // Returns the player's id even after a refusal, so a refused honest player counts as not
        // left. Refusals with other codes are not caught and end the run.
        async Task<string> Apply(string address)
        {
            var player = await Connect(address);
            var welcome = await ILogin.Over(player).Authenticate(new AuthenticatePlayerArgs());
            try
            {
                await IClans.Over(player).ApplyForClan(new ClanApplicationArgs { ClanId = "otters" });
            }
            catch (RequestException refusal) when (refusal.Code == QuenzaCodes.TooMany)
            {
                // The limit for applications from this address is reached.
            }

            return welcome.DataPlayer.Id;
        }
    }

    /// <summary>
    /// Shortens a simulated time to real time. It does not react to _end, so a loop notices the end
    /// only after its current wait.
    /// </summary>
    private Task Wait(double seconds) => Task.Delay(TimeSpan.FromSeconds(seconds / _clock.Speed), CancellationToken.None);

    /// <summary>Logs in a player whose account already exists.</summary>
    private async Task<Visitor> LogIn(string address, bool hasPlayed = false)
    {
        var token = LoginToken.Create();
        string id;
        // The account is made over a separate connection without an address, so its creation is
        // not attributed to the address under test. That connection closes before the player
        // connects again with the same token.
        await using (var maker = await Connect(""))
        {
            id = (await ILogin.Over(maker).Authenticate(new AuthenticatePlayerArgs { AccessToken = token })).DataPlayer.Id;
            if (hasPlayed)
                await _server.Do(transaction => Finish(transaction, id));
        }

        var player = await Connect(address);
        await ILogin.Over(player).Authenticate(new AuthenticatePlayerArgs { AccessToken = token });
        return new Visitor(player, id, token);
    }

    /// <summary>
    /// Needs an existing account, so LogIn calls it after the first Authenticate, and before the
    /// second so that this login already sees the finished match.
    /// </summary>
    private static bool Finish(Transaction transaction, string playerId)
    {
        var record = transaction.Find(playerId)!.Account.Get<Backend.Players.PlayerRecord>();
        record.Data.LastMatch = "some match";
        record.Touch();
        return true;
    }

    private async Task<ClientConnection> Connect(string address, IReadOnlyDictionary<string, string>? options = null)
    {
        var (client, stream) = DuplexStream.CreatePair();
        // The server gets one end of the pair and the client opens the other. An empty address
        // becomes null; any other text must be a valid IP address, or Parse throws.
        _server.Accept(_ => Task.FromResult<Stream?>(stream), address: address.Length > 0 ? IPAddress.Parse(address) : null);
        return await ClientConnection.Open(client, options);
    }

    private sealed class Visitor
    {
        private TaskCompletionSource<string> _found = new();

        public Visitor(ClientConnection connection, string id, string token)
        {
            (Connection, Id, Token) = (connection, id, token);
            // Subscribed once, but reads _found at each push, so the answer goes to the latest
            // Listen. TrySetResult tolerates a second push for the same search.
            connection.Pushed += (route, message) =>
            {
                if (route == IMatchmaking.Found.Route && FindMatchAnswer.Parser.ParseFrom(message).MatchInfo is { } match)
                    _found.TrySetResult(match.MatchId);
            };
        }

        public ClientConnection Connection { get; }
        public string Id { get; }
        public string Token { get; }

        /// <summary>Seconds until a match was found, for each search.</summary>
        public List<double> Waits { get; } = [];

        /// <summary>The number of real players in each of the player's matches.</summary>
        public List<int> Company { get; } = [];

        /// <summary>
        /// Continuations run asynchronously, so that the searching code does not run inside the
        /// handler of the push.
        /// </summary>
        public Task<string> Listen() => (_found = new TaskCompletionSource<string>(TaskCreationOptions.RunContinuationsAsynchronously)).Task;
    }

    /// <summary>A match server whose matches all have the same length.</summary>
    private sealed class TestRoom(CrowdAttacks attacks, ClientConnection connection, int number)
    {
        private readonly List<string> _players = [];
        /// <summary>
        /// Completed by the first player who enters; until then Run waits without a time limit, and
        /// the lobby's time does not begin.
        /// </summary>
        private TaskCompletionSource _first = new(TaskCreationOptions.RunContinuationsAsynchronously);
        /// <summary>
        /// Tells the players of the current match that it is over, and how many they were. Each
        /// match gets a new one.
        /// </summary>
        private TaskCompletionSource<int> _over = new(TaskCreationOptions.RunContinuationsAsynchronously);
        private string _match = "";
        private bool _hasStarted;

        public async Task Run()
        {
            for (var turn = 0; !attacks._end.IsCancellationRequested; turn++)
            {
                try
                {
                    (_match, _hasStarted) = ($"{number}/{turn}", false);
                    attacks._rooms[_match] = this;
                    await Offer();
                    await _first.Task;
                    await attacks.Wait(SecondsOfLobby);
                    // From here on, Enter refuses newcomers, and the next Offer reports the match
                    // as started.
                    _hasStarted = true;
                    await IMatchRemote.Over(connection).StartMatch(new StartMatchArgs { MatchId = _match, GameMode = "solo" });
                    await Offer();
                    await attacks.Wait(SecondsOfMatch);
                    (string[] players, _first) = (Forget(), new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously));
                    // Without its entry, Search no longer leads anyone to the finished match.
                    attacks._rooms.TryRemove(_match, out _);
                    foreach (var player in players)
                        await IMatchRemote.Over(connection).PlayerExitRoom(new PlayerExitArgs { MatchID = _match, PlayerID = player });

                    // The next match's source must be in place before this one completes, because
                    // released players go on to other matches and may enter this room again.
                    var over = _over;
                    _over = new TaskCompletionSource<int>(TaskCreationOptions.RunContinuationsAsynchronously);
                    over.SetResult(players.Length);
                }
                catch (Exception failure) when (failure is RequestException or IOException)
                {
                    return;
                }
            }
        }

        /// <returns>The number of players, after the match; null if the player came too late.</returns>
        public async Task<int?> Enter(Visitor player)
        {
            // Taken before the player joins, so that the player waits for the end of this match
            // and not of a later one.
            var over = _over.Task;
            lock (_players)
            {
                // The check and the addition share one lock, so that simultaneous arrivals cannot
                // exceed 20 places.
                if (_hasStarted || _players.Count >= Places)
                    return null;

                _players.Add(player.Id);
            }

            await IPlayerRemote.Over(connection).PlayerEnterRoom(new PlayerEnterArgs { AccessToken = PlayerPass.Create(player.Token, player.Id, _match), MatchId = _match });
            await Offer();
            // Each later player calls this too, so it must tolerate a source that is already
            // completed.
            _first.TrySetResult();
            return await over;
        }

        private string[] Forget()
        {
            lock (_players)
            {
                string[] players = [.. _players];
                _players.Clear();
                return players;
            }
        }

        /// <summary>
        /// Sends the complete state of the room each time, so it is called again after each change
        /// of players or start. Every player is a team of one, and room 3 gives port 7003.
        /// </summary>
        private Task Offer()
        {
            var room = new DataRoom { Match = new DataMatchInfo { MatchId = _match, Address = $":{7000 + number}" }, HasStarted = _hasStarted };
            lock (_players)
                room.Players.Add(_players.Select(static player => new RoomPlayer { Id = player, TeamId = player }));

            return IRoomRemote.Over(connection).OfferRoom(room);
        }
    }

    /// <summary>A clock that runs faster than real time.</summary>
    private sealed class FastClock(double speed) : TimeProvider
    {
        private readonly DateTimeOffset _begin = DateTimeOffset.UtcNow;
        private readonly long _start = Stopwatch.GetTimestamp();

        public double Speed => speed;

        /// <summary>
        /// Must match the unit of GetTimestamp, because TimeProvider.GetElapsedTime divides by it.
        /// </summary>
        public override long TimestampFrequency => TimeSpan.TicksPerSecond;

        /// <summary>
        /// After 2 real seconds at speed 10, this gives 200,000,000 ticks, which are 20 seconds.
        /// </summary>
        public override long GetTimestamp() => (long)(Stopwatch.GetElapsedTime(_start).Ticks * speed);

        public override DateTimeOffset GetUtcNow() => _begin + TimeSpan.FromTicks(GetTimestamp());

        /// <summary>
        /// The system's timer knows only real time, so the first delay is shortened: 10 seconds
        /// become 1 at speed 10.
        /// </summary>
        public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
            TimeProvider.System.CreateTimer(callback, state, dueTime / speed, period);
    }
}
