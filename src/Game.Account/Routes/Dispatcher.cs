using Google.Protobuf;

namespace Game.Account.Routes;

/// <summary>Answers requests by route: creates a handler for each request, and calls the route's method.</summary>
/// <typeparam name="TCaller">The handlers' constructor argument, which describes the caller.</typeparam>
public class Dispatcher<TCaller>
{
    private readonly Dictionary<string, Func<TCaller, ReadOnlyMemory<byte>, Action?, Task<IMessage>>> _methods = [];
    private readonly Dictionary<string, Route> _routes = [];

    public void Add<TArgs, TAnswer>(Route<TAnswer> route, Func<TCaller, TArgs, Task<TAnswer>> method)
        where TArgs : IMessage<TArgs>, new()
        where TAnswer : IMessage<TAnswer>, new()
    {
        _routes.Add(route.Name, route);
        _methods.Add(route.Name, async (caller, request, refused) =>
        {
            var args = Read<TArgs>(route, request);
            try
            {
                return route.Complete(await method(caller, args).ConfigureAwait(false));
            }
            catch (RequestException refusal) when (route.Accepted != null)
            {
                refused?.Invoke();
                return route.Refuse(refusal);
            }
        });
    }

    public bool Knows(string route) => _methods.ContainsKey(route);

    /// <inheritdoc cref="Route.IsDeed"/>
    public bool IsDeed(string route) => _routes.TryGetValue(route, out var known) && known.IsDeed;

    /// <inheritdoc cref="RefreshesAttribute"/>
    public bool Refreshes(string route) => _routes.TryGetValue(route, out var known) && known.Refreshes;

    /// <summary>Answers a request. Throws a <see cref="RequestException"/> if it
    /// is refused, and any other exception if the handler has a bug.</summary>
    /// <param name="refused">Called when the answer contains a refusal, so that the handler's changes can be rolled back.</param>
    public Task<IMessage> Answer(string route, ReadOnlyMemory<byte> request, TCaller caller, Action? refused = null) =>
        _methods.TryGetValue(route, out var method)
            ? method(caller, request, refused)
            : Task.FromException<IMessage>(new RequestException(QuenzaCodes.NotFound, $"method not found: {route}"));

    private static T Read<T>(Route route, ReadOnlyMemory<byte> request) where T : IMessage<T>, new()
    {
        try
        {
            return Arguments<T>.Parser.ParseFrom(request.Span);
        }
        catch (InvalidProtocolBufferException exception)
        {
            throw new RequestException(QuenzaCodes.BadRequest, $"damaged arguments of {route}: {exception.Message}");
        }
    }

    /// <summary>Parses arguments without unknown fields. Handlers pass parts of
    /// them on to other players, whose memory such fields could fill.</summary>
    private static class Arguments<T> where T : IMessage<T>, new()
    {
        public static MessageParser<T> Parser { get; } = new MessageParser<T>(static () => new T()).WithDiscardUnknownFields(true);
    }
}
