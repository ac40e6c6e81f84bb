using Game.Account.Routes;
using Google.Protobuf;

namespace Game.Metagame.Connection;

/// <summary>Sends one request after the other, so that changes reach the server in the order in which the player made them.</summary>
/// <remarks>
/// Requests whose order does not matter pass by. A refusal is an everyday thing: somebody was faster, or a list was old. What the client has shown
/// ahead it then takes back, by fetching the account anew. What may change something ends with the server's word alone: when the connection is lost, it waits for the next one.
/// </remarks>
[Service<IRequestSender>]
public sealed partial class MetagameClientQueue : IRequestSender
{
    /// <summary>The first is the one under way.</summary>
    private readonly List<QueuedRequest> _requestQueue = [];

    private readonly List<QueuedRequest> _independentRequests = [];

    private bool _isHeld;
    private ulong _lastName = BitConverter.ToUInt64(Guid.NewGuid().ToByteArray());

    [Dependency] private partial IMetagameClient Client { get; }
    [Dependency] private partial AccountRefresh Account { get; }

    private IEnumerable<QueuedRequest> Requests => _requestQueue.Concat(_independentRequests);

    /// <summary>Something that the player has asked for may yet happen.</summary>
    public bool HasDeeds => Requests.Any(static request => request.Route.IsDeed);

    public Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new()
    {
        if (Client.IsSilenced)
        {
            Log.Error(route.IsOffQueue
                ? "Indepedent request was not executed because metagame is silenced"
                : "Request was not enqueued nor executed because metagame is silenced");
            return Task.FromCanceled<T>(new CancellationToken(canceled: true));
        }

        var request = new QueuedRequest<T>(route, args, ++_lastName);
        if (route.IsOffQueue)
        {
            request.Corrections = Account.Corrections;
            _independentRequests.Add(request);
            if (!_isHeld)
                Execute(request);
        }
        else
        {
            _requestQueue.Add(request);
            if (_requestQueue.Count == 1)
                SendNext();
        }

        return request.Answer;
    }

    /// <summary>Keeps requests back while the account is told: it would not know of them, and they would be undone here.</summary>
    public void HoldRequests() => _isHeld = true;

    /// <summary>Sends what waits, and what nobody answered, once the player is loaded again.</summary>
    public void ResumeRequests()
    {
        _isHeld = false;
        SendNext();
        foreach (var request in _independentRequests.Where(static request => !request.IsUnderWay).ToArray())
            Execute(request);
    }

    /// <summary>Lets all changes end that were asked for before the connection was lost, so that the account which is fetched next has them. Whoever awaits them takes them in before.</summary>
    /// <returns>False when there were none.</returns>
    public async Task<bool> CatchUp(CancellationToken end)
    {
        if (!HasDeeds)
            return false;

        ResumeRequests();
        await GameTask.Until(() => !Client.IsConnected || (!HasDeeds && !Client.IsSilenced), end);
        HoldRequests();
        return true;
    }

    /// <summary>Gives up everything that was asked.</summary>
    /// <param name="code">Tells those why who hear of it.</param>
    public void ClearAllRequests(string code = QuenzaCodes.PreconditionFailed) => GiveUp(static _ => true, code);

    /// <summary>Gives up everything but what the server may have done: how that went, it will say yet.</summary>
    /// <inheritdoc cref="ClearAllRequests"/>
    public void GiveUpUndone(string code) => GiveUp(static request => !(request.Route.IsDeed && request.IsInDoubt), code);

    private void GiveUp(Predicate<QueuedRequest> isMeant, string code)
    {
        QueuedRequest[] requests = [.. Requests.Where(request => isMeant(request))];
        _requestQueue.RemoveAll(isMeant);
        _independentRequests.RemoveAll(isMeant);
        foreach (var request in requests)
            request.Cancel(code);
    }

    private void SendNext()
    {
        if (!_isHeld && Client.IsConnected && _requestQueue is [{ IsUnderWay: false } next, ..])
            Execute(next);
    }

    private void Execute(QueuedRequest request) => request.Execute(Client, Requests.Min(static request => request.Name) - 1, Postpone, OnEnded).Forget();

    /// <summary>Asks again after the changes that the player has made meanwhile, of which this answer knows nothing.</summary>
    private bool Postpone(QueuedRequest request)
    {
        var lastChange = _requestQueue.FindLastIndex(static other => other.Route.IsDeed);
        if (!request.Route.Refreshes || lastChange < 0 || !_requestQueue.Remove(request))
            return false;

        request.IsUnderWay = false;
        _requestQueue.Insert(lastChange, request);
        SendNext();
        return true;
    }

    private void OnEnded(QueuedRequest request, RequestException? failure)
    {
        // Of requests that were given up, nobody wants to know.
        if (!(request.Route.IsOffQueue ? _independentRequests : _requestQueue).Remove(request))
            return;

        if (failure is { IsRefusal: false } && request.Route.Panics && Client.IsConnected)
        {
            Panic(failure);
            return;
        }

        if (!request.Route.IsOffQueue)
            SendNext();

        // A request that passes by the queue may have been overtaken by an account that did not know of it.
        var wasOvertaken = request.Route is { IsOffQueue: true, IsDeed: true } && request.Corrections != Account.Corrections;
        if (wasOvertaken || (request.Route.Panics && failure != null))
            Account.Fetch().Forget();
    }

    private void Panic(RequestException failure)
    {
        Log.Error($"<MetagameClientQueue> Panic ({failure.Message} - {failure.Code})");
        GiveUpUndone(QuenzaCodes.PreconditionFailed);
        Client.ForceDisconnect();
    }
}
