using System.Net.Sockets;
using System.Security.Authentication;
using Backend.Cluster;
using Backend.Hosting;
using Backend.Players;
using Backend.Rooms;
using Backend.Shop;
using Backend.Storage;
using Backend.Web;
using Game.Account.Connection;
using Game.Account.Routes;
using Game.Match.Configuration;
using Game.Match.Hosting;
using Game.Metagame.Connection;
using Google.Protobuf;
using Protos;
using Thicket.Rooms;

namespace Thicket.Serve;

/// <summary>The server of accounts inside this program, and the match servers that it wants.</summary>
/// <remarks>It starts on other threads; whoever needs it before waits.</remarks>
internal sealed class AccountHost : IMetagameDialer, IDisposable
{
    /// <summary>What lies here, in the content or beside the accounts, anybody may read by HTTP.</summary>
    public const string FilesFolder = "web";

    private const string AccountsFile = "accounts.db";
    private const string OrdersFolder = "orders";
    private const string ServerId = "accounts";
    private const int SecondsOfLobbyAlone = 10;

    private static readonly TimeSpan PauseBetweenVisits = TimeSpan.FromSeconds(1);

    private static readonly TimeSpan PauseBetweenLooks = TimeSpan.FromSeconds(5);

    /// <summary>Longer than players need between two matches.</summary>
    private static readonly TimeSpan LongestIdleness = TimeSpan.FromMinutes(10);

    /// <summary>By then, one that was killed does not seem to be there any more.</summary>
    private const int LongestConflict = 10;

    private static readonly TimeSpan LongestConnection = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan PauseBetweenComplaints = TimeSpan.FromMinutes(10);

    /// <summary>On a slow machine, accounts get their turn only when the arena stands.</summary>
    private static readonly TimeSpan LongestAnswer = TimeSpan.FromSeconds(30);

    /// <summary>Each has the port of its place, which the next one takes when it has ended. Several threads look for a place.</summary>
    private readonly RoomThread?[] _rooms = new RoomThread?[Math.Max(1, RoomMachine.DefaultCapacity) - 1];
    private readonly RoleOptions _options;
    private readonly string _folder;
    private readonly ServerSecrets? _secrets;
    private readonly string _roomKey;
    private readonly bool _allowsCheats;
    private readonly EditedFiles _files;
    private readonly KnownNames _names;
    private readonly Task<AccountServer> _server;
    private readonly List<AccountListener> _listeners = [];
    private readonly CancellationTokenSource _closing = new();

    /// <summary>Starts match servers for a cluster, where this program has none of its own.</summary>
    private volatile TollanClient? _scheduler;

    /// <summary>The match servers that all machines of the cluster can hold; 0 as long as its scheduler has not told.</summary>
    private volatile int _clusterPlaces;

    private Task<AccountMember?> _membership = Task.FromResult<AccountMember?>(null);
    private StatsdMetricsReporter? _metrics;
    private long _nextComplaint;
    private volatile bool _isLeaving;
    private volatile bool _forgets;

    /// <summary>Starts a server that keeps its accounts beside the player's settings.</summary>
    /// <param name="options">What the first match server is like; others get the next ports.</param>
    /// <param name="isPublic">Players of other machines come here, too.</param>
    public AccountHost(RoleOptions options, bool isPublic = false)
    {
        (_options, _folder) = (options, Runtime.Current.Options.PersistentFolder);
        _secrets = isPublic ? new ServerSecrets(_folder) : null;
        _roomKey = _secrets?.LoadRoomKey() ?? LoginToken.Create();
        var mistakes = new List<string>();
        var (config, offers, plans, clock) = (LocalMetagameConfigClient.GetLocalGameConfig(mistakes), LocalMetagame.Offers, LocalMetagame.Plans, new ProgramClock(Runtime.Current.Options.RealClock));
        var publisher = Runtime.Current.Find<IPublisherAccounts>() is { } accounts ? new PublisherUsers(accounts, new ServerSecrets(_folder).LoadPublisherKey()) : null;
        var defines = Runtime.Current.Get<ServerDefines>();
        var limits = new AccountLimits { GuestsBringLuggage = !isPublic || defines.GuestLuggage }.With(defines.MostConnections, defines.ConnectionsPerAddress, defines.NewAccountsPerAddress, defines.GuestsPerAddress);
        _allowsCheats = defines.CheatsEnabled;
        var content = Runtime.Current.Get<AssetDatabase>().Main;
        _files = new EditedFiles(Path.Combine(_folder, FilesFolder), name => content.ReadFile($"{FilesFolder}/{name}"), Log.Error);
        _names = LocalMetagame.FindNames(config, offers, plans, () => _files.FindFolders("popups"));
        foreach (var mistake in isPublic ? LocalMetagame.FindMistakesInNumbers(_names) : mistakes)
            Log.Error(mistake);

        _server = Task.Run(() => Start(config, offers, [.. plans.Values], clock, publisher, limits));
        if (!isPublic)
            WebUrl = ListenHere();
    }

    /// <inheritdoc cref="EnvironmentData.WebUrl"/>
    public string WebUrl { get; } = "";

    /// <summary>Players of other machines come here, too.</summary>
    public bool IsPublic => _secrets != null;

    /// <summary>True while anybody plays on one of them.</summary>
    public bool HasPlayers => _rooms.Any(static room => room is { HasPlayers: true });

    /// <summary>How many there are.</summary>
    public int RoomCount => _rooms.Count(static room => room != null);

    /// <summary>Lets players of other machines in; false when another program has the port.</summary>
    /// <exception cref="DatabaseException">The file with the accounts cannot be used.</exception>
    public bool Listen()
    {
        var server = _server.GetAwaiter().GetResult();
        if (!Listen(server, ConnectionSockets.Port, isChat: false))
            return false;

        if (!Listen(server, ConnectionSockets.ChatPort, isChat: true))
            Log.Warning($"Port {ConnectionSockets.ChatPort} is taken: clans cannot chat.");

        Watch(server).Forget();
        return true;
    }

    /// <summary>Lets in the match servers of the cluster that the settings name, which then host all matches. Players can come before it is there.</summary>
    /// <param name="refuse">Hears why this program has to end: accounts that two programs keep would soon differ.</param>
    public void JoinCluster(Action<string> refuse)
    {
        var defines = Runtime.Current.Get<ServerDefines>();
        _scheduler = new TollanClient(defines.TollanUrl, defines.TollanToken);
        CountPlaces(_scheduler).Forget();
        _metrics = defines.StatsdEnabled ? StatsdMetricsReporter.Create(defines, AccountMember.Type) : null;
        var self = Membership.Describe(AccountMember.Type, ConnectionSockets.Port);
        var options = Membership.Options with
        {
            Measure = _metrics == null ? null : _metrics.ReportSummary,
            Post = $"{AccountMember.Type}/{defines.RoomStack}",
            PostTaken = other => refuse($"{other} keeps the accounts of this cluster. Where no players are meant to come any more, see to it that this program does not start."),
        };
        _membership = Task.Run(async () =>
        {
            for (var conflicts = 0; !_closing.IsCancellationRequested; conflicts++)
            {
                try
                {
                    return await AccountMember.Join(await _server.ConfigureAwait(false), options, self, _closing.Token).ConfigureAwait(false);
                }
                catch (IOException exception)
                {
                    if (conflicts == 0)
                        options.Log($"No match server can be reached: {exception.Message}", null);
                    else if (conflicts == LongestConflict)
                        refuse(exception.Message);

                    await Task.Delay(PauseBetweenVisits, _closing.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
                }
                catch (OperationCanceledException)
                {
                    // The program ends first.
                }
            }

            return null;
        });
    }

    /// <summary>Brings a player of this program there, whatever host he asks for.</summary>
    public async Task<Stream> Dial(string host, int port, CancellationToken cancellation)
    {
        var (client, server) = DuplexStream.CreatePair();
        var accounts = await _server.WaitAsync(cancellation).ConfigureAwait(false);
        if (port == ConnectionSockets.ChatPort)
            accounts.AcceptChat(server);
        else
            accounts.Accept(server);

        return client;
    }

    /// <inheritdoc cref="AccountServer.CopyConfig"/>
    public async Task<ConfigGameInfo?> CopyConfig(string hash) => (await _server.ConfigureAwait(false)).CopyConfig(hash);

    /// <summary>Whether all accounts are gone as soon as the program ends, since their file is of no use.</summary>
    public async Task<bool> Forgets()
    {
        await _server.ConfigureAwait(false);
        return _forgets;
    }

    /// <inheritdoc cref="AccountServer.Damaged"/>
    public async Task<string?> FindDamaged() => (await _server.ConfigureAwait(false)).Damaged;

    /// <summary>The server as a match server sees it.</summary>
    public QuenzaClusterServer CreateCluster() => CreateCluster(() => Connect(this, _roomKey));

    /// <summary>The server that another program of the same user runs on this machine; none when it is somebody else's.</summary>
    public static async Task<QuenzaClusterServer?> FindOther()
    {
        var connect = PrepareOther();
        return await IsThere(connect).ConfigureAwait(false) ? CreateCluster(connect) : null;
    }

    /// <summary>The same server for a program that cannot do without, and may have started earlier.</summary>
    public static QuenzaClusterServer AwaitOther()
    {
        var connect = PrepareOther();
        var cluster = new QuenzaClusterServer(new AccountBus(connect), LongestAnswer);
        Task.Run(async () =>
        {
            while (!await IsThere(connect).ConfigureAwait(false))
                await Task.Delay(PauseBetweenVisits).ConfigureAwait(false);

            cluster.AddServer(ServerId);
        });
        return cluster;
    }

    /// <summary>Ends match servers on which nobody has played for so long. After an evening with many players, each would keep some megabytes for ever.</summary>
    public void EndIdleRooms(TimeSpan time)
    {
        lock (_rooms)
        {
            for (var place = 0; place < _rooms.Length; place++)
            {
                if (_rooms[place] is { IsOver: true })
                    _rooms[place] = null;
                else if (_rooms[place] is { } room && room.IsIdle(time))
                    room.Leave();
            }
        }
    }

    /// <summary>Connects a command of the operator with the server that runs for the same user.</summary>
    /// <param name="folder">Where its accounts are.</param>
    /// <exception cref="RequestException">No server runs there.</exception>
    public static Task<ClientConnection> ConnectOperator(string folder)
    {
        var secrets = new ServerSecrets(folder);
        return Connect(new TlsDialer(new TrustedCertificate(secrets.LoadCertificate())), secrets.LoadRoomKey(), isOperator: true);
    }

    /// <summary>Opens no further match on the match servers of this program; true as soon as the last one is over.</summary>
    public bool Leave()
    {
        _isLeaving = true;
        foreach (var room in _rooms)
            room?.Leave();

        return _rooms.All(static room => room is null or { IsOver: true });
    }

    /// <remarks>A runtime in which players dial this host disposes of it as well.</remarks>
    public void Dispose()
    {
        if (_closing.IsCancellationRequested)
            return;

        _closing.Cancel();
        if (_membership.GetAwaiter().GetResult() is { } member)
            member.DisposeAsync().AsTask().GetAwaiter().GetResult();

        _metrics?.Dispose();
        _listeners.ForEach(static listener => listener.Dispose());
        foreach (var room in _rooms)
            room?.Stop();

        // One that could not start has told so.
        if (_server.ContinueWith(static server => server.IsCompletedSuccessfully, TaskScheduler.Default).Result)
            _server.Result.DisposeAsync().AsTask().GetAwaiter().GetResult();
    }

    /// <summary>The player's own program asks by HTTP, too, as it does of any server.</summary>
    private string ListenHere()
    {
        try
        {
            var listener = AccountListener.OpenLocal(_server);
            _listeners.Add(listener);
            return $"http://127.0.0.1:{listener.Port}";
        }
        catch (SocketException exception)
        {
            Log.Warning($"What the game reads by HTTP is missing: {exception.Message}");
            return "";
        }
    }

    private bool Listen(AccountServer server, int port, bool isChat)
    {
        try
        {
            _listeners.Add(new AccountListener(server, _secrets!.LoadCertificate(), port, isChat));
            return true;
        }
        catch (SocketException exception) when (exception.SocketErrorCode is SocketError.AddressAlreadyInUse or SocketError.AccessDenied)
        {
            // Windows denies whole ranges of ports, which it keeps for itself.
            return false;
        }
    }

    private static Func<Task<ClientConnection>> PrepareOther()
    {
        var secrets = new ServerSecrets(Runtime.Current.Options.PersistentFolder);
        var (dialer, key) = (new TlsDialer(new TrustedCertificate(secrets.LoadCertificate())), secrets.LoadRoomKey());
        return () => Connect(dialer, key);
    }

    /// <summary>Looks now and then for what nobody asks this program to do: operators hear of mistakes in their files also while nobody plays, and match servers end that nobody needs.</summary>
    private async Task Watch(AccountServer server)
    {
        while (!_closing.IsCancellationRequested)
        {
            EndIdleRooms(LongestIdleness);
            try
            {
                await server.CheckFiles().ConfigureAwait(false);
            }
            catch (RequestException)
            {
                // The disk may be full for a while, or the server is closing.
            }

            await Task.Delay(PauseBetweenLooks, _closing.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }

    private static async Task<bool> IsThere(Func<Task<ClientConnection>> connect)
    {
        try
        {
            await using var connection = await connect().ConfigureAwait(false);
            return true;
        }
        catch (RequestException)
        {
            return false;
        }
    }

    private static QuenzaClusterServer CreateCluster(Func<Task<ClientConnection>> connect)
    {
        var cluster = new QuenzaClusterServer(new AccountBus(connect), LongestAnswer);
        cluster.AddServer(ServerId);
        return cluster;
    }

    /// <exception cref="RequestException">Nobody lets a match server in there.</exception>
    private static async Task<ClientConnection> Connect(IMetagameDialer dialer, string roomKey, bool isOperator = false)
    {
        var introduction = new Dictionary<string, string> { [RoomKey.Option] = roomKey };
        if (isOperator)
            introduction[RoomKey.OperatorOption] = "true";

        using var limit = new CancellationTokenSource(LongestConnection);
        try
        {
            var stream = await dialer.Dial("localhost", ConnectionSockets.Port, limit.Token).ConfigureAwait(false);
            return await ClientConnection.Open(stream, introduction, limit.Token).ConfigureAwait(false);
        }
        catch (Exception exception) when (exception is IOException or SocketException or AuthenticationException or OperationCanceledException)
        {
            throw new RequestException(QuenzaCodes.NotFound, $"The accounts cannot be reached: {exception.Message}");
        }
    }

    private AccountServer Start(ConfigGameInfo config, OfferPlan offers, IReadOnlyList<IMessage> plans, TimeProvider clock, PublisherUsers? publisher, AccountLimits limits)
    {
        var options = new AccountServerOptions(config, Path.Combine(_folder, AccountsFile))
        {
            Clock = clock,
            RoomKey = _roomKey,
            RoomConfig = IsPublic ? null : ShortenLobbies(config),
            OpenRoom = OpenRoom,
            CountPlaces = () => _scheduler == null ? _rooms.Length + 1 : _clusterPlaces,
            AreModesOpen = !IsPublic,
            FindCode = new RedeemCodes(_folder, _names.Rewards).Find,
            FindAnnouncement = IsPublic ? new Announcements(_folder).Find : static () => new Announcement(),
            Offers = offers,
            Plans = plans,
            Publisher = publisher,
            Limits = limits,
            AllowsCheats = _allowsCheats,
            BeginsAnew = !IsPublic,
            Files = _files,
            Names = _names,
            Report = static (place, fault) => Log.Error(fault == null ? place : $"{place}: {fault}"),
            LimitReached = static (setting, address) => Log.Warning(setting == AccountLimits.AllConnectionsSetting
                ? $"All connections are taken, most of them from {address}. If these are players, raise {setting}; otherwise let a firewall keep that address out."
                : $"{address} gets no more for now. If that is a proxy through which many players come, raise {setting}."),
        };
        if (IsPublic && ServerSecrets.AreIn(_folder) && !File.Exists(options.File))
            Log.Warning($"There is no {options.File}, though a server has run here before: all players begin anew. If that is a mistake, stop the server and go back to a backup.");

        try
        {
            Directory.CreateDirectory(_folder);
            return Open(options, new StandInStore(Path.Combine(_folder, OrdersFolder)));
        }
        catch (Exception exception) when (_secrets == null && exception is (DatabaseException or IOException or UnauthorizedAccessException))
        {
            UnsavedFiles.Tell("What you reach in this game", Path.Combine(_folder, AccountsFile), exception);
            _forgets = true;

            // What was sold before waits for the accounts that it belongs to.
            return Open(options with { File = null }, new StandInStore());
        }
    }

    /// <summary>Nobody else can come, so whoever plays waits for no longer than he needs to choose a place.</summary>
    private static ConfigGameInfo ShortenLobbies(ConfigGameInfo config)
    {
        var own = config.Clone();
        own.ConfigBattle.MatchmakingTimeouts.Clear();
        own.ConfigBattle.MatchmakingTimeouts[-1] = SecondsOfLobbyAlone;
        return own;
    }

    private static AccountServer Open(AccountServerOptions options, StandInStore store)
    {
        var server = new AccountServer(options with { Receipts = store });
        store.Report(server.Settle);
        return server;
    }

    /// <summary>Machines join and leave at any time.</summary>
    private async Task CountPlaces(TollanClient scheduler)
    {
        while (!_closing.IsCancellationRequested)
        {
            try
            {
                _clusterPlaces = await scheduler.CountPlaces(_closing.Token).ConfigureAwait(false);
            }
            catch (Exception exception) when (exception is HttpRequestException or OperationCanceledException)
            {
                // The machines are still there, and where match servers start in another way, nobody answers.
            }

            await Task.Delay(PauseBetweenLooks, _closing.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }

    /// <summary>Some rooms wait anyway, and where match servers start in another way, nobody answers.</summary>
    private static async Task Ask(TollanClient scheduler)
    {
        try
        {
            await scheduler.Take().ConfigureAwait(false);
        }
        catch (HttpRequestException)
        {
            // The player looks again.
        }
    }

    private void ComplainOfCrowd()
    {
        _nextComplaint = Environment.TickCount64 + (long)PauseBetweenComplaints.TotalMilliseconds;
        Log.Warning($"This machine is full: players wait until one of its {_rooms.Length + 1} matches ends.");
    }

    private void OpenRoom()
    {
        if (_scheduler is { } scheduler)
            Ask(scheduler).Forget();
        else if (!_isLeaving && !TryOpenRoom() && Environment.TickCount64 >= _nextComplaint)
            ComplainOfCrowd();
    }

    /// <returns>False when all places are taken.</returns>
    private bool TryOpenRoom()
    {
        lock (_rooms)
        {
            var place = Array.FindIndex(_rooms, static room => room is null or { IsOver: true });
            if (place < 0)
                return false;

            _rooms[place] = new RoomThread(this, _options with { Port = (ushort)(_options.Port + place + 1) });
            return true;
        }
    }

    /// <summary>The accounts live at the same time as the program that keeps them.</summary>
    private sealed class ProgramClock(IRealClock clock) : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => new(clock.UtcNow);
    }
}
