using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Connection;
using Google.Protobuf;
using Protos;

namespace Game.Screens.Navigation;

/// <summary>
/// Stand-in server for screens that are opened on their own. It sells all products and answers the requests for which an answer was set. Other
/// requests stay pending.
/// </summary>
public sealed partial class SampleServer : IMetagameClient
{
    private readonly Dictionary<object, Delegate> _handlers = [];
    private readonly Dictionary<string, Func<IMessage, Task<IMessage>>> _answers = [];
    private readonly HashSet<string> _unanswered = [];

    public SampleServer()
    {
        Answer("metagame.accountHandler.getSections", static _ => new AccountSections());
        Answer("metagame.blastHandler.getBlasts", static _ => Caches.Account.Get<GetBlastsResponse>().Data.Clone());
        Answer("metagame.characterHandler.changeCharSkin", static _ => new DefaultAnswer { Code = QuenzaCodes.Ok });
        Answer("metagame.collectionsHandler.getPlayerAlbums", static _ => Caches.Account.Get<GetPlayerAlbumsAnswer>().Data.Clone());
        Answer("metagame.eventHandler.getEvents", static _ =>
        {
            var events = Caches.Account.Events.Data.Clone();
            return new GetEventsAnswer { Code = QuenzaCodes.Ok, Events = { events.Events }, SeasonalCurrencies = { events.SeasonalCurrencies } };
        });
        Answer("metagame.playerHandler.refillEventEnergy", static _ => new PlayerRefillEventEnergyAnswer { EventEnergy = Caches.Account.Player.Data.EventEnergy });
        Answer("metagame.offerHandler.getOfferBundle", static _ => new DefaultAnswer());
        Answer("metagame.playerHandler.exchangeGems", static _ => new DefaultAnswer());
        Answer("metagame.sagaMapHandler.getSagaMap", static _ => new SagaMapAnswer { SagaMap = Caches.Account.Get<SagaMap>().Data is { Id.Length: > 0 } map ? map.Clone() : null });
        Answer("metagame.towerOfFortuneHandler.getPlayerTowerOfFortune", static _ => Caches.Account.Get<TofInstanceAnswer>().Data.Clone());
        Answer("metagame.shopHandler.confirmDelivery", static _ => new DefaultAnswer());
        Answer("metagame.shopHandler.purchase", static args => Sell(ShopRules.Find(Caches.Account, ((PurchaseArgs)args).ProductSection, ((PurchaseArgs)args).ProductId)));
        Answer("metagame.offerHandler.purchaseOffer", static args => Sell(OfferRules.Find(Caches.Account, ((PurchaseOfferArgs)args).OfferId, Caches.Clock.Now())));
    }

    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    event Action<ConnectionEvent, RequestException?>? IMetagameClient.Changed
    {
        add { }
        remove { }
    }

    /// <summary>Called before each answer, and can delay it, or throw in its place. Null for a server without trouble.</summary>
    public Func<Route, Task>? Trouble { get; set; }

    /// <summary>Routes of the requests that were left without an answer.</summary>
    public IReadOnlyCollection<string> Unanswered => _unanswered;

    public bool IsConnected => true;
    public bool IsDisposed => false;
    public bool IsSilenced => false;

    /// <summary>Sends a push to the client.</summary>
    public void Tell<T>(Push<T> push, T message) where T : IMessage<T>, new()
    {
        if (_handlers.GetValueOrDefault(push) is Action<T> handler)
            handler(message);
        else
            throw new InvalidOperationException($"Nobody listens to {push.Route}.");
    }

    /// <summary>Sets the answer to all further requests of a route, by its name on the wire: "metagame.playerHandler.changeName".</summary>
    /// <param name="answer">Throws a <see cref="RequestException"/> to refuse.</param>
    public void Answer(string route, Func<IMessage, IMessage> answer) => _answers[route] = args => Task.FromResult(answer(args));

    /// <summary>Sets an answer that arrives only when the task completes.</summary>
    public void Answer(string route, Task<IMessage> answer) => _answers[route] = _ => answer;

    public async Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new()
    {
        if (Trouble != null)
            await Trouble(route);

        if (_answers.TryGetValue(route.Name, out var answer))
            return (T)await answer(args);

        _unanswered.Add(route.Name);
        return await new TaskCompletionSource<T>().Task;
    }

    public Task<ulong> HealthCheck() => new TaskCompletionSource<ulong>().Task;
    public void Subscribe<T>(Push<T> push, Action<T> handler) where T : IMessage<T>, new() => _handlers[push] = handler;
    public void Unsubscribe<T>(Push<T> push) where T : IMessage<T>, new() => _handlers.Remove(push);

    public void Connect()
    {
    }

    public void Reconnect()
    {
    }

    public void Disconnect()
    {
    }

    public void ForceDisconnect(RequestException? reason = null)
    {
    }

    public void Dispose()
    {
    }

    /// <summary>Returns the product's rewards. The client has already taken the price from the account.</summary>
    private static PurchaseAnswer Sell(ShopProduct? product) => product == null ? throw new RequestException(QuenzaCodes.NotFound)
        : new PurchaseAnswer { Rewards = { RandomRewards.Draw(Caches.Account, product.Rewards, Caches.Clock.Now(), new Luck()) } };

    /// <summary>Random source with a fixed seed, so that rewards are the same each time.</summary>
    private sealed class Luck() : Random(5);
}
