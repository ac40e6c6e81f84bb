using dotnet_etcd;
using Etcdserverpb;
using Google.Protobuf;
using Grpc.Core;
using Mvccpb;

namespace Backend.Cluster;

/// <summary>Keeps one member on the cluster's list in etcd, and tells which servers of accounts are there.</summary>
/// <remarks>While etcd is away, everybody counts as there who was.</remarks>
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

    /// <param name="onServer">Hears of others on a thread of this object, one after the other.</param>
    /// <param name="isThere">Finds out whether another member is there; none when it does not answer.</param>
    public ServiceDiscovery(ClusterOptions options, Server self, Action<ServiceDiscoveryAction, Server> onServer, Func<string, Task<bool?>> isThere)
    {
        (_options, _self, _onServer, _isThere) = (options, self, onServer, isThere);
        _etcd = new EtcdClient(options.EtcdAddresses, configureChannelOptions: static channel =>
            (channel.InitialReconnectBackoff, channel.MaxReconnectBackoff) = (PauseAfterFailure / 4, PauseAfterFailure));
        _listing = Task.Run(() => Persist(KeepListed));
        _watching = Task.Run(() => Persist(Watch));
    }

    /// <summary>Ends once this member is on the list and knows it, however long etcd takes.</summary>
    public Task Joined => Task.WhenAll(_listed.Task, _synced.Task);

    /// <summary>Thousands of others come and go, of which this member wants to know nothing.</summary>
    private string Folder => FolderOf(AccountMember.Type);

    private string PostKey => $"{_options.Prefix}posts/{_options.Post}";

    private CallOptions Stream => new(cancellationToken: _closing.Token);

    private string FolderOf(string serverType) => $"{_options.Prefix}servers/{serverType}/";

    /// <summary>Takes the member off the list at once.</summary>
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
            // The entry ends by itself.
        }

        _etcd.Dispose();
        _closing.Dispose();
    }

    /// <summary>Begins again whenever etcd was away, until this member leaves.</summary>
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
                    _options.Log($"etcd does not answer at {_options.EtcdAddresses}: {(exception as RpcException)?.Status.Detail ?? exception.Message}", null);
            }
            catch (Exception exception)
            {
                _options.Log("What etcd says of the other servers makes no sense", exception);
            }

            await Task.Delay(PauseAfterFailure, _closing.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }

    /// <summary>Ends when the entry has ended, because etcd heard nothing for too long or has forgotten everything.</summary>
    /// <remarks>A machine without power closes no connection: others of several etcds would take this member off the list before the system noticed.</remarks>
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

    /// <summary>Waits while another member holds the post of this one. The post of who has died is free when his entry ends.</summary>
    /// <returns>As which revision etcd knows the post.</returns>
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
                // Also when the other one begins anew, his post is no longer for this one.
                _options.PostTaken(holder);
                pause = Timeout.InfiniteTimeSpan;
            }

            await Task.Delay(pause, _closing.Token).ConfigureAwait(false);
        }
    }

    /// <summary>Puts this member on the list and into its post, unless another one was faster.</summary>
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

    /// <param name="isComplete">Whoever is missing is gone. An etcd that has just come back may have forgotten members that will soon be there again.</param>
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

    /// <summary>What comes after all names that begin like this.</summary>
    private static ByteString EndOf(string folder) => ByteString.CopyFromUtf8(folder[..^1] + (char)(folder[^1] + 1));
}
