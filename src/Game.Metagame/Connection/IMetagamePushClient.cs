using Game.Account.Routes;
using Google.Protobuf;

namespace Game.Metagame.Connection;

/// <summary>Hears what the metagame server says unasked.</summary>
public interface IMetagamePushClient
{
    /// <summary>Calls the handler on the main thread whenever the push arrives, from now until the run of the app ends. A push has one handler.</summary>
    void Subscribe<T>(Push<T> push, Action<T> handler) where T : IMessage<T>, new();

    void Unsubscribe<T>(Push<T> push) where T : IMessage<T>, new();
}
