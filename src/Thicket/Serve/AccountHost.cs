using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography.X509Certificates;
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
using Game.Platform.Device;
using Google.Protobuf;
using Protos;
using Thicket.Rooms;

namespace Thicket.Serve;

/// <summary>Hosts the account server inside this program, and the match servers that it requests.</summary>
/// <remarks>The account server starts on other threads. Callers wait until it is ready.</remarks>
internal sealed class AccountHost : IMetagameDialer, IDisposable
{
    /// <summary>The folder, in the content and beside the accounts, whose files everybody can read by HTTP.</summary>
    public const string FilesFolder = "web";

    private const string AccountsFile = "accounts.db";
    private const string OrdersFolder = "orders";
    private const string ServerId = "accounts";
    private const int SecondsOfLobbyAlone = 10;

    /// <summary>Why a server ends that would otherwise let nobody log in.</summary>
    public static readonly string PortTaken = $"Port {ConnectionSockets.Port} is taken, perhaps by another server: nobody could log in here.";

    private static readonly TimeSpan PauseBetweenVisits = TimeSpan.FromSeconds(1);

    private static readonly TimeSpan PauseBetweenLooks = TimeSpan.FromSeconds(5);

    /// <summary>The time without players after which a match server ends, longer than players need between two matches.</summary>
    private static readonly TimeSpan LongestIdleness = TimeSpan.FromMinutes(10);

    /// <summary>Number of failed attempts before giving up. The cluster forgets a killed program earlier than that.</summary>
    private const int MaxFailedJoins = 10;

    private static readonly TimeSpan LongestConnection = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan PauseBetweenComplaints = TimeSpan.FromMinutes(10);

    /// <summary>Long, because on a slow machine the account server hardly runs until the arena is loaded.</summary>
    private static readonly TimeSpan LongestAnswer = TimeSpan.FromSeconds(30);

    /// <summary>
    /// The index determines the port. A new match server reuses the place of one
    /// that has ended. Locked, because several threads look for a free place.
    /// </summary>
    private readonly RoomThread?[] _rooms = new RoomThread?[Math.Max(1, RoomMachine.DefaultCapacity) - 1];
    private readonly RoleOptions _options;
    private readonly string _folder;
    private readonly ServerSecrets? _secrets;
    private readonly string _roomKey;
    private readonly bool _hasRunBefore;
    private readonly bool _allowsCheats;
    private readonly EditedFiles _files;
    private readonly EditedPages _pages;
    private readonly KnownNames _names;
    private readonly Task<AccountServer> _server;
    private readonly List<AccountListener> _listeners = [];
    private readonly CancellationTokenSource _closing = new();

    /// <summary>Starts match servers in a cluster, where this program has none of its own.</summary>
    private volatile TollanClient? _scheduler;

    /// <summary>The number of match servers that fit on all machines of the cluster. 0 until the scheduler has answered.</summary>
    private volatile int _clusterPlaces;

    private Task<AccountMember?> _membership = Task.FromResult<AccountMember?>(null);
    private StatsdMetricsReporter? _metrics;
    private long _nextComplaint;
    private volatile bool _isLeaving;
    private volatile bool _forgets;

    /// <summary>Starts an account server that stores its accounts beside the player's settings.</summary>
    /// <param name="options">The options of the first match server. Further ones use the following ports.</param>
    /// <param name="isPublic">Whether players of other machines can connect.</param>
    public AccountHost(RoleOptions options, bool isPublic = false)
    {
        (_options, _folder) = (options, Runtime.Current.Options.PersistentFolder);
        _secrets = isPublic ? new ServerSecrets(_folder) : null;
        _hasRunBefore = isPublic && ServerSecrets.AreIn(_folder);
        _roomKey = _secrets?.LoadRoomKey() ?? LoginToken.Create();
        var mistakes = new List<string>();
        var (config, offers, plans, clock) = (LocalMetagameConfigClient.GetLocalGameConfig(mistakes), LocalMetagame.Offers, LocalMetagame.Plans, new ProgramClock(Runtime.Current.Options.RealClock));
        var publisher = Runtime.Current.Find<IPublisherAccounts>() is { } accounts ? new PublisherUsers(accounts, new ServerSecrets(_folder).LoadPublisherKey()) : null;
        var defines = Runtime.Current.Get<ServerDefines>();
        var limits = new AccountLimits { GuestsBringLuggage = !isPublic || defines.GuestLuggage }.With(defines.MostConnections, defines.ConnectionsPerAddress, defines.NewAccountsPerAddress, defines.GuestsPerAddress);
        _allowsCheats = defines.CheatsEnabled;
        var content = Runtime.Current.Get<AssetDatabase>().Main;
        _files = new EditedFiles(Path.Combine(_folder, FilesFolder), name => content.ReadFile($"{FilesFolder}/{name}"), Log.Error);
        _pages = new EditedPages(_files, [.. content.Files.Where(static name => name.StartsWith(FilesFolder + "/", StringComparison.Ordinal)).Select(static name => name[(FilesFolder.Length + 1)..])], Log.Error, ServerLog.LogDecision);
        _names = LocalMetagame.FindNames(config, offers, plans, () => _files.FindFolders("popups"));
        foreach (var mistake in isPublic ? LocalMetagame.FindMistakesInNumbers(_names) : mistakes)
            Log.Error(mistake);

        _server = Task.Run(() => Start(config, offers, [.. plans.Values], clock, publisher, limits));
        if (!isPublic)
            WebUrl = ListenHere();
    }

    /// <inheritdoc cref="EnvironmentData.WebUrl"/>
    public string WebUrl { get; } = "";

    /// <summary>Whether players of other machines can connect.</summary>
    public bool IsPublic => _secrets != null;

    /// <summary>Whether a match server of this program has players.</summary>
    public bool HasPlayers => _rooms.Any(static room => room is { HasPlayers: true });

    /// <summary>Whether a match runs on a match server of this program.</summary>
    public bool HasMatches => _rooms.Any(static room => room is { HasMatch: true });

    /// <summary>The number of match servers in this program.</summary>
    public int RoomCount => _rooms.Count(static room => room != null);

    /// <summary>Accepts players of other machines. Returns false if another program uses the port.</summary>
    /// <exception cref="DatabaseException">The file with the accounts cannot be used.</exception>
    public bool Listen()
    {
        var (server, certificate) = (_server.GetAwaiter().GetResult(), _secrets!.LoadCertificate());
        if (!Listen(server, certificate, ConnectionSockets.Port, isChat: false))
            return false;

        ServerLog.LogInfo("Players log in at port {port}: build {build:l}, accounts in {folder:l}", ConnectionSockets.Port, BuildInfo.BuildNumber, _folder);
        var hasChat = Listen(server, certificate, ConnectionSockets.ChatPort, isChat: true);
        if (!hasChat)
            Log.Warning($"Port {ConnectionSockets.ChatPort} is taken: clans cannot chat until it is free.");

        Watch(server, certificate, hasChat).Forget();
        return true;
    }

    /// <summary>
    /// Joins the cluster of the settings, whose match servers then host all matches. Players can log in before the cluster is there.
    /// </summary>
    /// <param name="refuse">Called with the reason if this program must end, because the accounts of two programs would soon differ.</param>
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
                catch (OperationCanceledException) when (_closing.IsCancellationRequested)
                {
                    // The program ends first.
                }
                catch (Exception exception)
                {
                    if (conflicts == 0)
                        options.Log($"No match server can be reached: {exception.Message}", exception is IOException ? null : exception);
                    else if (conflicts == MaxFailedJoins && exception is IOException)
                        refuse(exception.Message);

                    await Task.Delay(PauseBetweenVisits, _closing.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
                }
            }

            return null;
        });
    }

    /// <summary>Connects a player of this program with the account server, whatever the host.</summary>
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

    /// <summary>Whether the accounts are lost when the program ends, because their file cannot be used.</summary>
    public async Task<bool> Forgets()
    {
        await _server.ConfigureAwait(false);
        return _forgets;
    }

    /// <inheritdoc cref="AccountServer.Damaged"/>
    public async Task<string?> FindDamaged() => (await _server.ConfigureAwait(false)).Damaged;

    /// <summary>Creates a match server's connection to the account server.</summary>
    public QuenzaClusterServer CreateCluster() => CreateCluster(() => Connect(this, _roomKey));

    /// <summary>
    /// Connects to the account server that another program of the same user runs on this machine. None if it belongs to another user.
    /// </summary>
    public static async Task<QuenzaClusterServer?> FindOther()
    {
        var connect = PrepareOther();
        return await IsThere(connect).ConfigureAwait(false) ? CreateCluster(connect) : null;
    }

    /// <summary>Connects to the same server as soon as it runs, for programs that need it and may start earlier.</summary>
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

    /// <summary>Ends match servers that had no players for this time. Otherwise each would keep some megabytes after a busy evening.</summary>
    public void EndIdleRooms(TimeSpan time)
    {
        lock (_rooms)
        {
            for (var place = 0; place < _rooms.Length; place++)
            {
                if (_rooms[place] is { IsOver: true })
                    _rooms[place] = null;
                else
                    _rooms[place]?.LeaveIfIdle(time);
            }
        }
    }

    /// <summary>Connects an operator's command with the running server of the same user.</summary>
    /// <param name="folder">The folder of the accounts.</param>
    /// <exception cref="RequestException">No server is running.</exception>
    public static Task<ClientConnection> ConnectOperator(string folder)
    {
        var secrets = new ServerSecrets(folder);
        return Connect(new TlsDialer(new TrustedCertificate(secrets.LoadCertificate())), secrets.LoadRoomKey(), isOperator: true);
    }

    /// <summary>Stops opening matches on the match servers of this program. Returns true as soon as the last match is over.</summary>
    public bool Leave()
    {
        _isLeaving = true;
        foreach (var room in _rooms)
            room?.Leave();

        return _rooms.All(static room => room is null or { IsOver: true });
    }

    /// <remarks>Idempotent, because the runtime in which players use this host disposes of it, too.</remarks>
    public void Dispose()
    {
        if (_closing.IsCancellationRequested)
            return;

        _closing.Cancel();
        if (_membership.GetAwaiter().GetResult() is { } member)
            member.DisposeAsync().AsTask().GetAwaiter().GetResult();

        _metrics?.Dispose();
        lock (_listeners)
            _listeners.ForEach(static listener => listener.Dispose());

        foreach (var room in _rooms)
            room?.Stop();

        // A server that could not start has already reported the reason.
        if (_server.ContinueWith(static server => server.IsCompletedSuccessfully, TaskScheduler.Default).Result)
            _server.Result.DisposeAsync().AsTask().GetAwaiter().GetResult();
    }

    /// <summary>Offers the files by HTTP on this machine, because the player's own program reads them in the same way from every server.</summary>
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

    private bool Listen(AccountServer server, X509Certificate2 certificate, int port, bool isChat)
    {
        try
        {
            lock (_listeners)
            {
                if (!_closing.IsCancellationRequested)
                    _listeners.Add(new AccountListener(server, certificate, port, isChat));
            }

            return true;
        }
        catch (SocketException exception) when (exception.SocketErrorCode is SocketError.AddressAlreadyInUse or SocketError.AccessDenied)
        {
            // Access is denied for ranges of ports that Windows reserves for itself.
            return false;
        }
    }

    private static Func<Task<ClientConnection>> PrepareOther()
    {
        var secrets = new ServerSecrets(Runtime.Current.Options.PersistentFolder);
        var (dialer, key) = (new TlsDialer(new TrustedCertificate(secrets.LoadCertificate())), secrets.LoadRoomKey());
        return () => Connect(dialer, key);
    }

    /// <summary>
    /// Checks regularly for mistakes in the operator's files, so that they are logged even without players, tells players at home of a rest, ends
    /// idle match servers, and opens the chat as soon as its port is free.
    /// </summary>
    private async Task Watch(AccountServer server, X509Certificate2 certificate, bool hasChat)
    {
        for (var lastFault = ""; !_closing.IsCancellationRequested;)
        {
            try
            {
                EndIdleRooms(LongestIdleness);
                hasChat = hasChat || Listen(server, certificate, ConnectionSockets.ChatPort, isChat: true);
                await server.SendPlayersToRest().ConfigureAwait(false);
                await server.CheckFiles().ConfigureAwait(false);
                _pages.Check();
            }
            catch (RequestException)
            {
                // The disk may be full for a while, or the server closes.
            }
            catch (Exception fault)
            {
                // Logged once, though each check may meet it again.
                if (fault.Message != lastFault)
                    Log.Exception(fault);

                lastFault = fault.Message;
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

    /// <exception cref="RequestException">No server answers, or it refuses match servers.</exception>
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
            Note = ServerLog.LogDecision,
            LimitReached = static (setting, address) => Log.Warning(setting == AccountLimits.AllConnectionsSetting
                ? $"All connections are taken, most of them from {address}. If these are players, raise {setting}; otherwise let a firewall keep that address out."
                : $"{address} gets no more {(setting == AccountLimits.AccountsSetting ? "new accounts" : "connections or matches")} for now. If that is a proxy through which many players come, raise {setting}."),
        };

        // An interrupted copy can leave an empty file, which the database would take for a new one.
        if (_hasRunBefore && new FileInfo(options.File!) is not { Exists: true, Length: > 0 })
            Log.Warning($"There are no accounts in {options.File}, though a server has run here before: all players begin anew. If that is a mistake, stop the server and go back to a backup.");

        try
        {
            Directory.CreateDirectory(_folder);
            return Open(options, new StandInStore(Path.Combine(_folder, OrdersFolder)));
        }
        catch (Exception exception) when (_secrets == null && exception is (DatabaseException or IOException or InvalidDataException or UnauthorizedAccessException))
        {
            UnsavedFiles.Tell("What you reach in this game", Path.Combine(_folder, AccountsFile), exception);
            _forgets = true;

            // Unfinished purchases stay on disk for the accounts to which they belong.
            return Open(options with { File = null }, new StandInStore());
        }
    }

    /// <summary>Shortens the lobby to the time that the player needs to choose a place, because no other players can join.</summary>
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

    /// <summary>Updates the capacity of the cluster regularly, because machines join and leave at any time.</summary>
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
                // Keeps the last number. If match servers are started without a scheduler, no request succeeds.
            }

            await Task.Delay(PauseBetweenLooks, _closing.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }

    /// <summary>
    /// Asks the scheduler for another match server. A failure does no harm: some rooms are always kept free, and not every cluster has a scheduler.
    /// </summary>
    private static async Task Ask(TollanClient scheduler)
    {
        try
        {
            await scheduler.Take().ConfigureAwait(false);
        }
        catch (HttpRequestException)
        {
            // The player's program searches again.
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

    /// <returns>False if all places are taken.</returns>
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

    /// <summary>Gives the account server the clock of its program.</summary>
    private sealed class ProgramClock(IRealClock clock) : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => new(clock.UtcNow);
    }
}
