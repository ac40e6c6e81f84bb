using dotnet_etcd;
using Etcdserverpb;
using Google.Protobuf;
using Grpc.Core;
using Mvccpb;

namespace Backend.Cluster;

/// <summary>Keeps this member on the cluster's list in etcd, and reports the account servers on the list.</summary>
/// <remarks>While etcd is unreachable, the last known list stays valid.</remarks>
internal sealed class ServiceDiscovery : IAsyncDisposable
{
    private const int HeartbeatsPerLife = 3;

    private static readonly TimeSpan PauseAfterFailure = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan LongestAnswer = TimeSpan.FromSeconds(3);
    private static readonly TimeSpan LongestFarewell = TimeSpan.FromSeconds(0.5);

    private readonly Dictionary<string, Server> _servers = [];
    private readonly CancellationTokenSource _closing = new();
    private readonly TaskCompletionSource _listed = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly TaskCompletionSource _synced = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly EtcdClient _etcd;
    private readonly ClusterOptions _options;
    private readonly Server _self;
    private readonly Action<ServiceDiscoveryAction, Server> _onServer;
    private readonly Func<string, Task<bool?>> _isThere;
    private readonly Task _listing;
    private readonly Task _watching;
    private long _lease;
    private bool _isAway;

    /// <param name="onServer">Called for each account server that joins or leaves, one call at a time, on a thread of this object.</param>
    /// <param name="isThere">Pings another member; null when it does not answer in time.</param>
    public ServiceDiscovery(ClusterOptions options, Server self, Action<ServiceDiscoveryAction, Server> onServer, Func<string, Task<bool?>> isThere)
    {
        (_options, _self, _onServer, _isThere) = (options, self, onServer, isThere);
        _etcd = new EtcdClient(options.EtcdAddresses, configureChannelOptions: static channel =>
            (channel.InitialReconnectBackoff, channel.MaxReconnectBackoff) = (PauseAfterFailure / 4, PauseAfterFailure));
        _listing = Task.Run(() => Persist(KeepListed));
        _watching = Task.Run(() => Persist(Watch));
    }

    /// <summary>Completes once this member is on the list and has read it, however long etcd takes.</summary>
    public Task Joined => Task.WhenAll(_listed.Task, _synced.Task);

    /// <summary>The etcd keys that this member watches. Match servers are not among them, since thousands of them come and go.</summary>
    private string Folder => FolderOf(AccountMember.Type);

    private string PostKey => $"{_options.Prefix}posts/{_options.Post}";

    private CallOptions Stream => new(cancellationToken: _closing.Token);

    private string FolderOf(string serverType) => $"{_options.Prefix}servers/{serverType}/";

    /// <summary>Removes the member from the list at once.</summary>
    public async ValueTask DisposeAsync()
    {
        await _closing.CancelAsync().ConfigureAwait(false);
        await Task.WhenAll(_listing, _watching).ConfigureAwait(false);
        try
        {
            if (_lease != 0)
                await _etcd.LeaseRevokeAsync(new LeaseRevokeRequest { ID = _lease }, deadline: DateTime.UtcNow + LongestFarewell).ConfigureAwait(false);
        }
        catch (Exception exception) when (exception is RpcException or OperationCanceledException)
        {
            // The entry expires with its lease.
        }

        _etcd.Dispose();
        _closing.Dispose();
    }

    /// <summary>Repeats the work after each failure of etcd, until this member leaves.</summary>
    private async Task Persist(Func<Task> work)
    {
        while (!_closing.IsCancellationRequested)
        {
            try
            {
                await work().ConfigureAwait(false);
            }
            catch (Exception exception) when (_closing.IsCancellationRequested && exception is RpcException or OperationCanceledException)
            {
                return;
            }
            catch (Exception exception) when (exception is RpcException or IOException or HttpRequestException or TimeoutException or OperationCanceledException)
            {
                if (!Interlocked.Exchange(ref _isAway, true))
                    _options.Log($"etcd does not answer at {ClusterOptions.WithoutPasswords(_options.EtcdAddresses)}: {(exception as RpcException)?.Status.Detail ?? exception.Message}", null);
            }
            catch (Exception exception)
            {
                _options.Log("What etcd says of the other servers makes no sense", exception);
            }

            await Task.Delay(PauseAfterFailure, _closing.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }

    /// <summary>Lists this member and sends heartbeats. Returns when the entry has
    /// expired, because heartbeats were late or etcd has lost its data.</summary>
    /// <remarks>Each heartbeat must be answered in time: if an etcd machine loses power, the
    /// connection stays open, while the remaining etcd servers let the entry expire.</remarks>
    private async Task KeepListed()
    {
        var post = _options.Post.Length > 0 ? await AwaitPost().ConfigureAwait(false) : 0;
        var life = (long)_options.HeartbeatTimeToLive.TotalSeconds;
        _lease = (await _etcd.LeaseGrantAsync(new LeaseGrantRequest { TTL = life }, deadline: DateTime.UtcNow + LongestAnswer, cancellationToken: _closing.Token).ConfigureAwait(false)).ID;
        var entry = new PutRequest { Key = ByteString.CopyFromUtf8(FolderOf(_self.Type) + _self.Id), Value = ByteString.CopyFromUtf8(_self.Write()), Lease = _lease };
        if (_options.Post.Length == 0)
            await _etcd.PutAsync(entry, deadline: DateTime.UtcNow + LongestAnswer, cancellationToken: _closing.Token).ConfigureAwait(false);
        else if (!await TakePost(post, entry).ConfigureAwait(false))
            return;

        _listed.TrySetResult();

        using var heartbeats = _etcd.GetConnection().LeaseClient.LeaseKeepAlive(Stream);
        do
        {
            await Task.Delay(_options.HeartbeatTimeToLive / HeartbeatsPerLife, _closing.Token).ConfigureAwait(false);
            await heartbeats.RequestStream.WriteAsync(new LeaseKeepAliveRequest { ID = _lease }, _closing.Token).ConfigureAwait(false);
            if (_options.LogsHeartbeats)
                _options.Log($"{_self.Id} is there", null);
        }
        while (await heartbeats.ResponseStream.MoveNext(_closing.Token).WaitAsync(LongestAnswer, _closing.Token).ConfigureAwait(false) && heartbeats.ResponseStream.Current.TTL > 0);
    }

    /// <summary>Waits while another member holds this member's post. A dead member's post becomes free when its entry expires.</summary>
    /// <returns>The post's revision in etcd, 0 if it is free.</returns>
    private async Task<long> AwaitPost()
    {
        while (true)
        {
            var found = await _etcd.GetAsync(PostKey, deadline: DateTime.UtcNow + LongestAnswer, cancellationToken: _closing.Token).ConfigureAwait(false);
            if (found.Kvs.FirstOrDefault() is not { } post)
                return 0;

            var holder = post.Value.ToStringUtf8();
            if (holder == _self.Id)
                return post.ModRevision;

            var pause = PauseAfterFailure;
            if (await _isThere(holder).ConfigureAwait(false) == true)
            {
                // Waits for ever, since the holder keeps the post even if it restarts.
                _options.PostTaken(holder);
                pause = Timeout.InfiniteTimeSpan;
            }

            await Task.Delay(pause, _closing.Token).ConfigureAwait(false);
        }
    }

    /// <summary>Lists this member and takes its post in one transaction. False if another member was faster.</summary>
    private async Task<bool> TakePost(long revision, PutRequest entry)
    {
        var key = ByteString.CopyFromUtf8(PostKey);
        var change = new TxnRequest
        {
            Compare = { new Compare { Key = key, Target = Compare.Types.CompareTarget.Mod, ModRevision = revision, Result = Compare.Types.CompareResult.Equal } },
            Success =
            {
                new RequestOp { RequestPut = new PutRequest { Key = key, Value = ByteString.CopyFromUtf8(_self.Id), Lease = entry.Lease } },
                new RequestOp { RequestPut = entry },
            },
        };
        return (await _etcd.TransactionAsync(change, deadline: DateTime.UtcNow + LongestAnswer, cancellationToken: _closing.Token).ConfigureAwait(false)).Succeeded;
    }

    private async Task Watch()
    {
        var revision = await Sync(isComplete: false).ConfigureAwait(false);
        using var watch = _etcd.GetConnection().WatchClient.Watch(Stream);
        await watch.RequestStream.WriteAsync(new WatchRequest { CreateRequest = new WatchCreateRequest { Key = ByteString.CopyFromUtf8(Folder), RangeEnd = EndOf(Folder), StartRevision = revision + 1 } }, _closing.Token).ConfigureAwait(false);
        var change = watch.ResponseStream.MoveNext(_closing.Token);
        var pause = Task.Delay(_options.SyncInterval, _closing.Token);
        while (true)
        {
            if (await Task.WhenAny(change, pause).ConfigureAwait(false) == pause)
            {
                await Sync(isComplete: true).ConfigureAwait(false);
                pause = Task.Delay(_options.SyncInterval, _closing.Token);
                continue;
            }

            if (!await change.ConfigureAwait(false) || watch.ResponseStream.Current.Canceled)
                return;

            foreach (var happened in watch.ResponseStream.Current.Events)
                Take(happened.Kv, happened.Type == Event.Types.EventType.Put);

            change = watch.ResponseStream.MoveNext(_closing.Token);
        }
    }

    /// <param name="isComplete">Removes members that are missing from the list. Not
    /// at a reconnect: etcd may have lost entries that will soon be renewed.</param>
    private async Task<long> Sync(bool isComplete)
    {
        var list = await _etcd.GetRangeAsync(Folder, deadline: DateTime.UtcNow + LongestAnswer, cancellationToken: _closing.Token).ConfigureAwait(false);
        foreach (var entry in list.Kvs)
            Take(entry, isThere: true);

        if (isComplete)
        {
            foreach (var missing in _servers.Keys.Except(list.Kvs.Select(static entry => entry.Key.ToStringUtf8())).ToArray())
                Remove(missing);
        }

        if (_options.LogsSyncs)
            _options.Log($"{_servers.Count} members of type {AccountMember.Type} are there", null);

        if (Interlocked.Exchange(ref _isAway, false))
            _options.Log("etcd answers again", null);

        _synced.TrySetResult();
        return list.Header.Revision;
    }

    private void Take(KeyValue entry, bool isThere)
    {
        var key = entry.Key.ToStringUtf8();
        if (!isThere)
            Remove(key);
        else if (Server.Read(entry.Value.ToStringUtf8()) is { } server && _servers.GetValueOrDefault(key) != server)
        {
            Remove(key);
            _servers.Add(key, server);
            Tell(ServiceDiscoveryAction.ServerAdded, server);
        }
    }

    private void Remove(string key)
    {
        if (_servers.Remove(key, out var server))
            Tell(ServiceDiscoveryAction.ServerRemoved, server);
    }

    private void Tell(ServiceDiscoveryAction action, Server server)
    {
        if (_options.LogsDetails)
            _options.Log($"{action}: {server}", null);

        _onServer(action, server);
    }

    /// <summary>The first key after all keys in this folder.</summary>
    private static ByteString EndOf(string folder) => ByteString.CopyFromUtf8(folder[..^1] + (char)(folder[^1] + 1));
}
