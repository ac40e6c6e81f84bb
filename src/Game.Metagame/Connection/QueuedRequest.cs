using Game.Account.Routes;
using Google.Protobuf;

namespace Game.Metagame.Connection;

/// <summary>A request of the client, in the queue or beside it.</summary>
/// <param name="name">The name of its <see cref="Deed"/>.</param>
internal abstract class QueuedRequest(Route route, ulong name)
{
    public Route Route => route;

    /// <inheritdoc cref="Deed"/>
    public ulong Name => name;

    /// <inheritdoc cref="Deed"/>
    public bool IsInDoubt { get; set; }

    /// <summary>True after sending, until the request has completed or its connection is lost.</summary>
    public bool IsUnderWay { get; set; }

    /// <summary>The number of account reloads before the request was sent.</summary>
    public int Corrections { get; set; }

    /// <summary>Sends the request.</summary>
    /// <param name="heard">The client has the answers to all requests up to this name.</param>
    /// <param name="postpone">Returns true if the answer is outdated. The request has then been queued again.</param>
    /// <param name="ended">Called when the request has completed: before its caller continues if it failed, afterwards if it succeeded.</param>
    public abstract Task Execute(IMetagameClient client, ulong heard, Func<QueuedRequest, bool> postpone, Action<QueuedRequest, RequestException?> ended);

    /// <param name="code">The reason, for callers that get an exception.</param>
    public abstract void Cancel(string code);

    /// <summary>Ends the request because the game restarts.</summary>
    public abstract void End();
}

internal sealed class QueuedRequest<T>(Route route, IMessage args, ulong name) : QueuedRequest(route, name) where T : IMessage<T>, new()
{
    private readonly TaskCompletionSource<T> _end = new();

    public Task<T> Answer => _end.Task;

    public override async Task Execute(IMetagameClient client, ulong heard, Func<QueuedRequest, bool> postpone, Action<QueuedRequest, RequestException?> ended)
    {
        IsUnderWay = true;

        // The connection is silenced during a match. Earlier requests are sent afterwards, unless they are cancelled.
        if (client.IsSilenced)
            await GameTask.Until(() => !client.IsSilenced || _end.Task.IsCompleted);

        if (_end.Task.IsCompleted)
            return;

        var deed = new Deed(Name, heard, IsInDoubt);
        IsInDoubt |= client.IsConnected;
        try
        {
            var answer = await (Route.IsDeed ? client.Send<T>(Route, args, deed) : client.Send<T>(Route, args));
            if (postpone(this))
                return;

            _end.TrySetResult(answer);
            ended(this, (Route as Route<T>)?.FindRefusal(answer));
        }
        catch (RequestException failure)
        {
            ended(this, failure);
            _end.TrySetException(failure);
        }
        catch (OperationCanceledException loss)
        {
            // No answer came, or the server refuses all players. The request waits until it is sent again or cancelled.
            IsUnderWay = false;
            IsInDoubt &= deed.IsInDoubt || loss.InnerException is not RequestException;
        }
    }

    public override void Cancel(string code)
    {
        if (Route.TellsWhenCancelled)
            _end.TrySetException(new RequestException(code, "Request cancelled"));
        else
            _end.TrySetCanceled();
    }

    public override void End() => _end.TrySetException(new RestartException());
}
