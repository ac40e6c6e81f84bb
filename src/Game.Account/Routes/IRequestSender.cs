using Google.Protobuf;

namespace Game.Account.Routes;

/// <summary>Sends requests to a server.</summary>
public interface IRequestSender
{
    /// <summary>Sends a request and returns the answer; throws a <see cref="RequestException"/> if it fails.</summary>
    Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new();
}
