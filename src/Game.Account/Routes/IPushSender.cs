using Google.Protobuf;

namespace Game.Account.Routes;

/// <summary>Sends pushes to one player.</summary>
public interface IPushSender
{
    void Send<T>(Push<T> push, T message) where T : IMessage<T>, new();
}
