using Backend.Cluster;
using Backend.Storage;
using Game.Account.Connection;
using Game.Match.Hosting;

namespace Thicket.Serve;

/// <summary>Decides where the match server of this program finds the metagame, and holds what that takes.</summary>
internal sealed partial class MetagameLink(RoleOptions options) : IDisposable
{
    [Dependency] private static partial ServerDefines Defines { get; }

    /// <summary>None when this program hosts matches only.</summary>
    private readonly AccountHost? _accounts = Defines.TollanEnabled || Defines.IsInCluster ? null : new AccountHost(options, isPublic: true);

    private readonly CancellationTokenSource _closing = new();
    private Task<QuenzaCluster>? _membership;

    /// <summary>Why the cluster does not take this server, which ends then; empty if it does, or is yet to be found.</summary>
    public string Refusal { get; private set; } = "";

    /// <summary>Somebody plays on a further match server that this program has opened.</summary>
    public bool HasPlayers => _accounts is { HasPlayers: true };

    /// <summary>Finds the metagame as match servers call it.</summary>
    /// <exception cref="DatabaseException">The accounts of this program cannot be used.</exception>
    /// <exception cref="IOException">The settings name no cluster.</exception>
    public QuenzaClusterServer Open()
    {
        if (Defines.IsInCluster)
        {
            _membership = Membership.Join(_closing.Token, out var metagame);
            AwaitMembership(_membership).Forget();
            return metagame;
        }

        if (_accounts == null)
            return AccountHost.AwaitOther();

        if (_accounts.Listen())
        {
            ServerLog.LogInfo("Players log in at port {port}", ConnectionSockets.Port);
            return _accounts.CreateCluster();
        }

        if (AccountHost.FindOther().GetAwaiter().GetResult() is { } cluster)
        {
            ServerLog.LogInfo("Another server keeps the accounts, and may send players here");
            return cluster;
        }

        ServerLog.LogWarning("Port {port} is taken: only guests can play here", ConnectionSockets.Port);
        return LocalMetagame.CreateCluster(options.Mode, isPublic: true);
    }

    /// <inheritdoc cref="AccountHost.Leave"/>
    public bool Leave() => _accounts == null || _accounts.Leave();

    public void Dispose()
    {
        _accounts?.Dispose();
        _closing.Cancel();

        // Whoever was not taken has nothing to leave.
        if (_membership?.ContinueWith(static membership => membership.IsCompletedSuccessfully, TaskScheduler.Default).Result == true)
            _membership.Result.DisposeAsync().AsTask().GetAwaiter().GetResult();
    }

    private async Task AwaitMembership(Task membership)
    {
        try
        {
            await membership;
        }
        catch (IOException exception)
        {
            Refusal = exception.Message;
            Runtime.Current.Quit();
        }
        catch (OperationCanceledException)
        {
            // The program ends first.
        }
    }
}
