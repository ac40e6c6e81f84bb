using Game.Account.Routes;
using Google.Protobuf;

namespace Game.Metagame.Connection;

/// <summary>Sends one request after the other, so that changes reach the server in the order in which the player made them.</summary>
/// <remarks>
/// Requests whose order does not matter skip the queue. Refusals are normal, since other players may be faster and lists outdated. The client then
/// reloads the account, which undoes changes that it showed in advance. Requests that may change something end only with the server's answer. If the
/// connection is lost, they are retried over the next one.
/// </remarks>
[Service<IRequestSender>]
public sealed partial class MetagameClientQueue : IRequestSender, IDisposable
{
    /// <summary>At most one of these requests is under way.</summary>
    private readonly List<QueuedRequest> _requestQueue = [];

    private readonly List<QueuedRequest> _independentRequests = [];

    private bool _isHeld;

    /// <summary>Whether only requests that may change something are sent.</summary>
    private bool _isCatchingUp;

    private bool _hasCancelledDeeds;
    private bool _isOver;
    private ulong _lastName = BitConverter.ToUInt64(Guid.NewGuid().ToByteArray());

    [Dependency] private partial IMetagameClient Client { get; }
    [Dependency] private partial AccountRefresh Account { get; }

    private IEnumerable<QueuedRequest> Requests => _requestQueue.Concat(_independentRequests);

    /// <summary>True if a request is open that may change the account.</summary>
    public bool HasDeeds => Requests.Any(static request => request.Route.IsDeed);

    public Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new()
    {
        if (_isOver)
            return Task.FromException<T>(new RestartException());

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
            if (_requestQueue.Count == 1 || _isCatchingUp)
                SendNext();
        }

        return request.Answer;
    }

    /// <summary>Holds requests back during a login. The account that it loads would not contain their changes, and so undo them here.</summary>
    public void HoldRequests() => _isHeld = true;

    /// <summary>Sends waiting and unanswered requests after the account has been loaded.</summary>
    public void ResumeRequests()
    {
        _isHeld = false;
        SendNext();
        foreach (var request in _independentRequests.Where(static request => !request.IsUnderWay).ToArray())
            Execute(request);
    }

    /// <summary>Completes all open changes after a reconnect, so that the account loaded
    /// next contains them. Their callers handle the answers before that.</summary>
    /// <remarks>Requests that only read data wait in the queue, because the loading screen covers the menus meanwhile.</remarks>
    /// <returns>False if there were none.</returns>
    public async Task<bool> CatchUp(CancellationToken end)
    {
        if (!HasDeeds)
            return false;

        _isCatchingUp = true;
        ResumeRequests();
        await GameTask.Until(() => !Client.IsConnected || (!HasDeeds && !Client.IsSilenced), end);
        HoldRequests();
        _isCatchingUp = false;
        return true;
    }

    /// <summary>Reloads the whole account after a login if changes were cancelled that may already show. The login itself loads only a part of it.</summary>
    public void UndoCancelled()
    {
        if (!_hasCancelledDeeds)
            return;

        _hasCancelledDeeds = false;
        Account.Fetch().Forget();
    }

    /// <summary>Cancels all requests.</summary>
    /// <param name="code">The reason, for callers that get an exception.</param>
    public void ClearAllRequests(string code = QuenzaCodes.PreconditionFailed) => GiveUp(static _ => true, code);

    /// <summary>Cancels all requests except those that the server may already have carried out. Their answers are still needed.</summary>
    /// <inheritdoc cref="ClearAllRequests"/>
    public void GiveUpUndone(string code) => GiveUp(static request => !(request.Route.IsDeed && request.IsInDoubt), code);

    /// <summary>Ends all requests, also later ones, because the game restarts.</summary>
    public void Dispose()
    {
        _isOver = true;
        foreach (var request in Take(static _ => true))
            request.End();
    }

    private void GiveUp(Predicate<QueuedRequest> isMeant, string code)
    {
        var requests = Take(isMeant);
        _hasCancelledDeeds |= Array.Exists(requests, static request => request.Route.IsDeed);
        foreach (var request in requests)
            request.Cancel(code);
    }

    /// <summary>Takes requests out of the lists first, because their callers may send new ones at once.</summary>
    private QueuedRequest[] Take(Predicate<QueuedRequest> isMeant)
    {
        QueuedRequest[] requests = [.. Requests.Where(request => isMeant(request))];
        _requestQueue.RemoveAll(isMeant);
        _independentRequests.RemoveAll(isMeant);
        return requests;
    }

    private void SendNext()
    {
        if (_isHeld || !Client.IsConnected || _requestQueue.Exists(static request => request.IsUnderWay))
            return;

        if (_requestQueue.Find(request => request.Route.IsDeed || !_isCatchingUp) is { } next)
            Execute(next);
    }

    private void Execute(QueuedRequest request) => request.Execute(Client, Requests.Min(static request => request.Name) - 1, Postpone, OnEnded).Forget();

    /// <summary>Repeats a request for data behind the changes that the player has made meanwhile. The present answer does not contain them.</summary>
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
        // The request was cancelled, so its result does not matter.
        if (!(request.Route.IsOffQueue ? _independentRequests : _requestQueue).Remove(request))
            return;

        if (failure is { IsRefusal: false } && request.Route.Panics && Client.IsConnected)
        {
            Panic(failure);
            return;
        }

        if (!request.Route.IsOffQueue)
            SendNext();

        // While this request skipped the queue, the account may have been reloaded without its change.
        var wasOvertaken = request.Route is { IsOffQueue: true, IsDeed: true } && request.Corrections != Account.Corrections;
        if (wasOvertaken || (request.Route.Panics && failure != null))
            Account.Fetch().Forget();
    }

    private void Panic(RequestException failure)
    {
        Log.Error($"<MetagameClientQueue> Panic ({failure.Message} - {failure.Code})");
        GiveUpUndone(QuenzaCodes.PreconditionFailed);
        Client.ForceDisconnect(failure);
    }
}
