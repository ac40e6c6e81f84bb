using Google.Protobuf;

namespace Game.Account.Routes;

/// <summary>Takes requests to those who answer them.</summary>
public interface IRequestSender
{
    /// <summary>Brings back the answer; fails with a <see cref="RequestException"/>.</summary>
    Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new();
}
