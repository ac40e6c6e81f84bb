using Google.Protobuf;

namespace Game.Account.Routes;

/// <summary>Tells one player something unasked.</summary>
public interface IPushSender
{
    void Send<T>(Push<T> push, T message) where T : IMessage<T>, new();
}
