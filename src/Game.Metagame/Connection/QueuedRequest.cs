using Game.Account.Routes;
using Google.Protobuf;

namespace Game.Metagame.Connection;

/// <summary>One request in the queue or beside it.</summary>
/// <param name="name">That of a <see cref="Deed"/>.</param>
internal abstract class QueuedRequest(Route route, ulong name)
{
    public Route Route => route;

    /// <inheritdoc cref="Deed"/>
    public ulong Name => name;

    /// <inheritdoc cref="Deed"/>
    public bool IsInDoubt { get; set; }

    /// <summary>True from the moment it leaves until somebody knows how it went.</summary>
    public bool IsUnderWay { get; set; }

    /// <summary>How often the account had been fetched anew when the player asked.</summary>
    public int Corrections { get; set; }

    /// <summary>Sends it.</summary>
    /// <param name="heard">Up to which deed the player knows how his went.</param>
    /// <param name="postpone">Says that the answer is out of date, and has asked again.</param>
    /// <param name="ended">Hears how it went, before a caller whose request failed and after one who is answered.</param>
    public abstract Task Execute(IMetagameClient client, ulong heard, Func<QueuedRequest, bool> postpone, Action<QueuedRequest, RequestException?> ended);

    /// <param name="code">Tells those why who want to know.</param>
    public abstract void Cancel(string code);
}

internal sealed class QueuedRequest<T>(Route route, IMessage args, ulong name) : QueuedRequest(route, name) where T : IMessage<T>, new()
{
    private readonly TaskCompletionSource<T> _end = new();

    public Task<T> Answer => _end.Task;

    public override async Task Execute(IMetagameClient client, ulong heard, Func<QueuedRequest, bool> postpone, Action<QueuedRequest, RequestException?> ended)
    {
        IsUnderWay = true;

        // A match may have the network for itself. What was asked for before leaves after it, unless it is given up.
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
            // Nobody answered, or the server lets nobody in: it waits until it is sent again or given up.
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
}
