using Game.Account.Routes;
using Game.Metagame.Connection;
using Google.Protobuf;

namespace Game.Screens.Navigation;

/// <summary>Stands behind screens that are opened on their own: it leaves requests unanswered, and says only what it is made to say.</summary>
public sealed class SampleServer : IMetagameClient
{
    private readonly Dictionary<object, Delegate> _handlers = [];
    private readonly Dictionary<string, Func<IMessage, Task<IMessage>>> _answers = [];

    event Action<ConnectionEvent, RequestException?>? IMetagameClient.Changed
    {
        add { }
        remove { }
    }

    public bool IsConnected => true;
    public bool IsDisposed => false;
    public bool IsSilenced => false;

    /// <summary>Lets the player's program hear a push.</summary>
    public void Tell<T>(Push<T> push, T message) where T : IMessage<T>, new()
    {
        if (_handlers.GetValueOrDefault(push) is Action<T> handler)
            handler(message);
        else
            throw new InvalidOperationException($"Nobody listens to {push.Route}.");
    }

    /// <summary>Answers requests from now on, by their name on the wire: "metagame.playerHandler.changeName".</summary>
    /// <param name="answer">Throws a <see cref="RequestException"/> to refuse.</param>
    public void Answer(string route, Func<IMessage, IMessage> answer) => _answers[route] = async args => answer(args);

    /// <summary>Takes its time to answer.</summary>
    public void Answer(string route, Task<IMessage> answer) => _answers[route] = _ => answer;

    public async Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new() =>
        _answers.TryGetValue(route.Name, out var answer) ? (T)await answer(args) : await new TaskCompletionSource<T>().Task;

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

    public void ForceDisconnect()
    {
    }

    public void Dispose()
    {
    }
}
