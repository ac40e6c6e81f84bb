using Game.Account.Connection;
using Game.Account.Modes;
using Game.Account.Routes;
using Game.Match.Network;
using Game.Match.Rulesets;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Metagame.Matches;
using Game.Metagame.Players;
using Game.Metagame.Tutorials;
using Game.Platform.Reporting;
using Protos;
using Thicket.Serve;
using Player = Game.Metagame.Players.Player;

namespace Thicket.Play;

/// <summary>The player's connection to an account server, for programs without menus.</summary>
internal sealed partial class AccountPlayer
{
    private MetagameLoaderClient _loader = null!;
    private MetagameCacheCollection? _caches;

    public AccountPlayer()
    {
        var runtime = Runtime.Current;
        if (runtime.Find<Player>() == null)
            runtime.Set<IMetagameClient>(new MetagameClient(Servers.MetagameUrl));

        FindAccount();
        Matchmaking.Moved += match => Moved?.Invoke(match);
        Matchmaking.Vanished += () => Vanished?.Invoke();
    }

    /// <inheritdoc cref="MatchmakingClient.Moved"/>
    public event Action<DataMatchInfo>? Moved;

    /// <inheritdoc cref="MatchmakingClient.Vanished"/>
    public event Action? Vanished;

    /// <summary>Whether the account server knows the player, now or from an earlier session.</summary>
    public bool HasAccount => Runtime.Current.Get<Player>().HasServerAccount;

    [Dependency] private partial EnvironmentData Servers { get; }
    [Dependency] private partial AccountNames? Names { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial IMetagameClient Client { get; }
    [Dependency] private partial MetagameClientQueue Requests { get; }
    [Dependency] private partial MatchmakingClient Matchmaking { get; }
    [Dependency] private partial RulesetsData Rulesets { get; }

    /// <summary>Loads the current state of the account. Also used after a lost connection.</summary>
    /// <returns>The match that the player has not left, if there is one.</returns>
    /// <exception cref="RequestException">No server answers, or it refuses the player. <see cref="QuenzaCodes.Unauthorized"/> means another
    /// server than before.</exception>
    public async Task<DataMatchInfo?> Login()
    {
        if (!Client.IsConnected)
            await Connect();

        if (_caches != null)
            return await _loader.Reload(_caches);

        // The server may know the player by another address, which its first response tells.
        FindAccount();

        // Without menus there is no tutorial either.
        new LocalMetagameServer(Runtime.Current.Get<Player>(), static () => LocalMetagame.Config).BreakOff();
        _caches = await _loader.Load();
        return _loader.Answer!.DataMatchInfo;
    }

    /// <inheritdoc cref="MatchmakingClient.FindMatch"/>
    public async Task<DataMatchInfo> FindMatch(string mode)
    {
        var search = Matchmaking.FindMatch(Rulesets.FindMode(mode));
        await GameTask.Until(() => search.IsCompleted || !Client.IsConnected);

        // After a lost connection, the request would wait for the next one, which only the caller opens.
        if (!search.IsCompleted)
            Requests.ClearAllRequests();

        return await search;
    }

    /// <inheritdoc cref="MatchmakingClient.CreatePass"/>
    public IPlayerCredentials CreatePass(DataMatchInfo match) => Matchmaking.CreatePass(match);

    /// <inheritdoc cref="GameNetworkClientRemote.To"/>
    public GameNetworkClientRemote Join(DataMatchInfo match)
    {
        Analytics.SetMatchMemory(match.MatchId, $"{GameModeExtensions.GetModeFromString(match.GameMode)}");
        return GameNetworkClientRemote.To(match, CreatePass(match));
    }

    private void FindAccount()
    {
        var runtime = Runtime.Current;
        var name = Names?.Find(Servers.MetagameUrl) ?? Servers.MetagameUrl;
        if (runtime.Find<Player>()?.Env != name)
            new Player(name).Enter();

        _loader = new MetagameLoaderClient(runtime.Get<Player>());
    }

    private async Task Connect()
    {
        var connected = new TaskCompletionSource();
        Client.Changed += OnChanged;
        try
        {
            Client.Connect();
            await connected.Task;
        }
        finally
        {
            Client.Changed -= OnChanged;
        }

        void OnChanged(ConnectionEvent news, RequestException? error)
        {
            if (news == ConnectionEvent.Connected)
                connected.TrySetResult();
            else
                connected.TrySetException(error ?? new RequestException(QuenzaCodes.Unknown, $"{news}"));
        }
    }
}
