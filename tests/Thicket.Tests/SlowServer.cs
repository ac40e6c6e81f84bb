using System.Collections.Concurrent;
using Backend.Hosting;
using Backend.Matches;
using Game.Account;
using Game.Account.Clans;
using Game.Account.Connection;
using Game.Account.Items;
using Game.Account.Players;
using Game.Account.Routes;
using Game.Account.Teams;
using Game.Account.TrophyRoad;
using Game.Metagame.Connection;
using Google.Protobuf;
using Protos;
using Thicket.Serve;

namespace Thicket.Tests;

/// <summary>The rival whose request arrives before the player's.</summary>
public enum Rival
{
    /// <summary>A member of the player's clan and team, who sends the same request a moment earlier.</summary>
    Mate,

    /// <summary>The player on another device, whose request the client does not know of.</summary>
    Self,
}

/// <summary>An account server whose answers and pushes take three seconds of the test's time, but no real time.</summary>
internal sealed class SlowServer : IMetagameClient
{
    private const double SecondsToAnswer = 3, Moment = 0.1;

    private readonly AccountServer _server;
    private readonly Runtime _runtime = Runtime.Current;
    private readonly ClientConnection _own, _mate;
    private readonly Dictionary<string, Action<ByteString>> _handlers = [];
    private readonly ConcurrentQueue<(string Route, ByteString Message)> _pushes = [];
    private readonly List<Action> _early = [];
    private readonly Dictionary<string, double> _answered = [];
    private int _open;
    private bool _isReady;

    public SlowServer(ConfigGameInfo config)
    {
        var clock = _runtime.Options.RealClock;
        _server = new AccountServer(new AccountServerOptions(config)
        {
            Clock = new ServerClock(() => clock.UtcNow),
            Random = new Dice(),
            Offers = LocalMetagame.Offers,
            Plans = [.. LocalMetagame.Plans.Values],
            Report = (place, fault) => Faults.Add($"{place}: {fault}"),
            AreModesOpen = true,
            IsForTests = true,
        });
        (_own, _mate) = (Enter(), Enter());
        _own.Pushed += (route, message) => _pushes.Enqueue((route, message));
        PlayerId = Now(ILogin.Over(_own).Authenticate(new AuthenticatePlayerArgs())).DataPlayer.Id;
        Meet(Now(ILogin.Over(_mate).Authenticate(new AuthenticatePlayerArgs())).DataPlayer.Id);
        while (_pushes.TryDequeue(out _))
        {
        }
    }

    event Action<ConnectionEvent, RequestException?>? IMetagameClient.Changed
    {
        add { }
        remove { }
    }

    public string PlayerId { get; }

    public Rival Rival { get; set; }

    /// <summary>The client's faults, such as a second request after a double tap.</summary>
    public ConcurrentBag<string> Faults { get; } = [];

    /// <summary>Whether an answer or a push is still on its way.</summary>
    public bool IsWaiting => _open > 0;

    public bool IsConnected { get; private set; } = true;
    public bool IsDisposed => false;
    public bool IsSilenced => false;

    /// <summary>Copies the client's account to the server, except the clan and the name. The server answers requests only after that.</summary>
    public void Begin(PlayerAccount account)
    {
        account.Player.Data.Id = PlayerId;
        account.Clan.Replace(Look(account.Clan).Clone());
        _server.Do(transaction =>
        {
            var stored = transaction.Find(PlayerId)!.Account;
            foreach (var section in account.Sections.Where(IsShared))
                Find(stored, section);

            stored.Replace(account.Sections.Where(IsShared).ToDictionary(static section => section.Name, static section => section.Message.ToByteString()));
            return true;
        }).Wait();
        _isReady = true;
        foreach (var request in _early)
            request();
    }

    /// <summary>The sections of the account that differ between the client and the server.</summary>
    public IEnumerable<string> Compare(PlayerAccount account)
    {
        foreach (var section in account.Sections.Where(IsShared))
        {
            var theirs = _server.Do(transaction => Find(transaction.Find(PlayerId)!.Account, section).Message.ToString()).Result;
            if (theirs != section.Message.ToString())
                yield return $"{section.Name}\n  server: {theirs}\n  player: {section.Message}";
        }
    }

    /// <summary>Reports the result of a match to the server. The client hears later what it brings.</summary>
    public void Report(PlayerExitArgs result)
    {
        _server.Do(transaction =>
        {
            foreach (var part in Parts<IMatchPart>.Make(new Visit(transaction, transaction.Find(PlayerId)!)))
                part.Leave(result);

            return true;
        }).Wait();

        // The server sends its pushes before the answer to this request.
        Now(ILoadouts.Over(_own).GetLoadouts(new DefaultArgs()));
        Hear().Forget();
    }

    public async Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new()
    {
        var (request, end) = (args.ToByteString(), new TaskCompletionSource<T>());
        if (_isReady)
            Answer();
        else
            _early.Add(Answer);

        return await end.Task;

        void Answer() => Ask(route, request, end).Forget();
    }

    public void ForceDisconnect(RequestException? reason = null)
    {
        IsConnected = false;
        Faults.Add("The player is thrown out.");
    }

    public Task<ulong> HealthCheck() => new TaskCompletionSource<ulong>().Task;

    public void Subscribe<T>(Push<T> push, Action<T> handler) where T : IMessage<T>, new() => _handlers[push.Route] = bytes =>
    {
        var message = new T();
        message.MergeFrom(bytes);
        handler(message);
    };

    public void Unsubscribe<T>(Push<T> push) where T : IMessage<T>, new() => _handlers.Remove(push.Route);

    public void Connect()
    {
    }

    public void Reconnect()
    {
    }

    public void Disconnect()
    {
    }

    public void Dispose()
    {
        _own.DisposeAsync().AsTask().Wait();
        _mate.DisposeAsync().AsTask().Wait();
        _server.DisposeAsync().AsTask().Wait();
    }

    private static T Now<T>(Task<T> request) => Task.Run(() => request).GetAwaiter().GetResult();

    /// <summary>Whether a section belongs to the account. The others describe the server or other players.</summary>
    private static bool IsShared(ISection section) => section.Message is not (DataFeatureStatus or DataMeta or Team or GetRelationshipsResponse or DataRemoteActions or LiveopsPromos or GetPlayerStatusAnswer);

    private static ISection Find(PlayerAccount account, ISection like) =>
        (ISection)typeof(PlayerAccount).GetMethod(nameof(PlayerAccount.Get))!.MakeGenericMethod(like.Message.GetType()).Invoke(account, null)!;

    private T Look<T>(Section<T> like) where T : class, IMessage<T>, new() => _server.Do(transaction => transaction.Find(PlayerId)!.Account.Get<T>().Data).Result;

    private async Task Ask<T>(Route route, ByteString request, TaskCompletionSource<T> end) where T : IMessage<T>, new()
    {
        // A double tap must send only one request: the same request right after the answer to the first one is a fault of the client. A profile can
        // be opened from several places meanwhile.
        var (name, wealth) = ($"{route} {request.ToBase64()}", Weigh());
        var isTwice = _answered.GetValueOrDefault(name, double.MinValue) > _runtime.Time.UnscaledNow - Moment
            && route != TrophyRoadWire.ClaimRewardRoute && route != PlayersWire.GetMetagamePlayerProfileRoute;
        _open++;
        if (Rival == Rival.Mate)
            Try(_mate, route, request);
        else if (Try(_own, route, request) && route.Panics && !route.Refreshes)
            _pushes.Enqueue((ILogin.Outdated.Route, ByteString.Empty));

        var answer = new T();
        var (refusal, isRefused) = ((RequestException?)null, false);
        try
        {
            answer.MergeFrom(Now(_own.Send(route, request)));
            isRefused = (route as Route<T>)?.FindRefusal(answer) != null;
        }
        catch (RequestException failure)
        {
            (refusal, isRefused) = (failure, true);
        }

        if (isTwice && (isRefused ? Rival == Rival.Mate : wealth != Weigh()))
            Faults.Add($"Two taps are two requests: {route}");

        await Hear();
        _open--;
        _answered[name] = _runtime.Time.UnscaledNow;
        if (refusal == null)
            end.SetResult(answer);
        else
            end.SetException(refusal);
    }

    private string Weigh() => _server.Do(transaction =>
    {
        var player = transaction.Find(PlayerId)!.Account.Player.Data;
        return $"{player.Gold} {player.Gems}";
    }).Result;

    /// <summary>Delivers the server's pushes to the client after a delay.</summary>
    private async Task Hear()
    {
        var news = new List<(string Route, ByteString Message)>();
        while (_pushes.TryDequeue(out var push))
            news.Add(push);

        await GameTask.Delay(SecondsToAnswer, Clock.Unscaled);
        foreach (var (route, message) in news)
            _handlers.GetValueOrDefault(route)?.Invoke(message);
    }

    private static bool Try(ClientConnection connection, Route route, ByteString request)
    {
        try
        {
            Now(connection.Send(route, request));
            return true;
        }
        catch (RequestException)
        {
            return false;
        }
    }

    private ClientConnection Enter()
    {
        var (client, server) = DuplexStream.CreatePair();
        _server.Accept(server);
        return Now(ClientConnection.Open(client));
    }

    /// <summary>Adds another player to the player's team and clan, with the same rights there.</summary>
    private void Meet(string mateId)
    {
        _server.Do(transaction =>
        {
            foreach (var account in (PlayerAccount[])[transaction.Find(PlayerId)!.Account, transaction.Find(mateId)!.Account])
            {
                (account.Player.Data.League, account.Player.Data.Gold, account.Player.Data.Trophies, account.Player.Data.MaxTrophies) = (5, 10_000, 3000, 3000);
                account.Player.Touch();
                account.UnlockedFeatures.Data.Features.Keys.ToList().ForEach(feature => account.UnlockedFeatures.Data.Features[feature] = true);
                account.UnlockedFeatures.Touch();
            }

            return true;
        }).Wait();
        var clan = Now(IClans.Over(_mate).CreateClan(new ClanCreationArgs { Name = "Otters", AllowApplication = true, AutoApprove = true, Badge = new ClanBadge() }));
        Now(IClans.Over(_own).ApplyForClan(new ClanApplicationArgs { ClanId = clan.ClanId }));
        Now(IClans.Over(_mate).PromoteMember(new DefaultArgs { Parameter = PlayerId }));
        var team = Now(ITeams.Over(_mate).Create(new CreateTeamArgs { GameMode = "trio" }));
        Now(ITeams.Over(_own).Join(new JoinTeamArgs { TeamId = team.Team.Id }));
    }

    private sealed class Dice() : Random(1);

    private sealed class ServerClock(Func<DateTime> now) : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => new(now());
    }
}
