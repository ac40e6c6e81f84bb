using Game.Account.Routes;
using Google.Protobuf;

namespace Game.Metagame.Connection;

/// <summary>Sends one request after the other, so that changes reach the server in the order in which the player made them.</summary>
/// <remarks>Requests whose order does not matter pass by. After a failure that leaves the client's copy of the account in doubt, nothing that was asked is sent any more.</remarks>
[Service<IRequestSender>]
public sealed partial class MetagameClientQueue : IRequestSender
{
    /// <summary>The first is the one under way.</summary>
    private readonly List<QueuedRequest> _requestQueue = [];

    private readonly List<QueuedRequest> _independentRequests = [];

    [Dependency] private partial IMetagameClient Client { get; }

    public Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new()
    {
        if (Client.IsSilenced)
        {
            Log.Error(route.IsOffQueue
                ? "Indepedent request was not executed because metagame is silenced"
                : "Request was not enqueued nor executed because metagame is silenced");
            return Task.FromCanceled<T>(new CancellationToken(canceled: true));
        }

        var request = new QueuedRequest<T>(route, args);
        if (route.IsOffQueue)
        {
            _independentRequests.Add(request);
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

    /// <summary>Sends what nobody answered, once the player is loaded again.</summary>
    public void ResumeRequests()
    {
        SendNext();
        foreach (var request in _independentRequests.Where(static request => !request.IsUnderWay).ToArray())
            Execute(request);
    }

    /// <summary>Gives up everything that was asked.</summary>
    /// <param name="code">Tells those why who hear of it.</param>
    public void ClearAllRequests(string code = QuenzaCodes.PreconditionFailed)
    {
        QueuedRequest[] requests = [.. _requestQueue, .. _independentRequests];
        _requestQueue.Clear();
        _independentRequests.Clear();
        foreach (var request in requests)
            request.Cancel(code);
    }

    private void SendNext()
    {
        if (_requestQueue is [{ IsUnderWay: false } next, ..])
            Execute(next);
    }

    private void Execute(QueuedRequest request) => request.Execute(Client, Postpone, OnEnded).Forget();

    /// <summary>Asks again after the changes that the player has made meanwhile, of which this answer knows nothing.</summary>
    private bool Postpone(QueuedRequest request)
    {
        var lastChange = _requestQueue.FindLastIndex(static other => !other.Route.Refreshes);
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

        if (failure != null && (!Client.IsConnected || request.Route.Panics || (request.Route.NeedsAnswer && failure.Code == QuenzaCodes.Timeout)))
            Panic(failure);
        else if (!request.Route.IsOffQueue)
            SendNext();
    }

    private void Panic(RequestException failure)
    {
        Log.Error($"<MetagameClientQueue> Panic ({failure.Message} - {failure.Code})");
        ClearAllRequests(MetagameClient.EventOf(failure.Code) == null ? QuenzaCodes.PreconditionFailed : failure.Code);
        if (Client.IsConnected)
            Client.ForceDisconnect();
    }
}
