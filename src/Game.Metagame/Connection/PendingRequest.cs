using Game.Account.Routes;
using Google.Protobuf;

namespace Game.Metagame.Connection;

/// <summary>A sent request without an answer yet. Code that awaits it continues synchronously inside the call that completes it.</summary>
/// <param name="canWait">True if the request can be retried later. Without an answer it is then cancelled instead of failing.</param>
internal abstract class PendingRequest(bool canWait)
{
    public abstract void Succeed(ByteString answer);
    public abstract void Fail(RequestException failure);
    public abstract void Cancel();

    /// <summary>Completes the request without an answer from the server.</summary>
    public void Lose(string code, string message)
    {
        if (canWait)
            Cancel();
        else
            Fail(new RequestException(code, message));
    }
}

internal sealed class PendingRequest<T>(bool canWait) : PendingRequest(canWait) where T : IMessage<T>, new()
{
    private readonly TaskCompletionSource<T> _end = new();

    public Task<T> Answer => _end.Task;

    public override void Succeed(ByteString answer)
    {
        var message = new T();
        try
        {
            message.MergeFrom(answer);
        }
        catch (InvalidProtocolBufferException exception)
        {
            Fail(new RequestException(QuenzaCodes.Unknown, exception.Message));
            return;
        }

        _end.TrySetResult(message);
    }

    public override void Fail(RequestException failure) => _end.TrySetException(failure);
    public override void Cancel() => _end.TrySetCanceled();
}
