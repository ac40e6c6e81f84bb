using Backend.Cluster;
using Backend.Storage;
using Game.Match.Hosting;

namespace Thicket.Serve;

/// <summary>Chooses the metagame for the match server of this program by the settings, and owns the connection.</summary>
internal sealed partial class MetagameLink(RoleOptions options) : IDisposable
{
    [Dependency] private static partial ServerDefines Defines { get; }

    /// <summary>The account server in this program; none if the program only hosts matches.</summary>
    private readonly AccountHost? _accounts = Defines.TollanEnabled || Defines.IsInCluster ? null : new AccountHost(options, isPublic: true);

    private readonly CancellationTokenSource _closing = new();
    private Task<QuenzaCluster>? _membership;

    /// <summary>The reason why the cluster refuses this server, which then ends. Empty if it does not.</summary>
    public string Refusal { get; private set; } = "";

    /// <summary>Whether a further match server of this program has players.</summary>
    public bool HasPlayers => _accounts is { HasPlayers: true };

    /// <summary>Whether a match runs on a further match server of this program.</summary>
    public bool HasMatches => _accounts is { HasMatches: true };

    /// <summary>Connects the match server with the metagame.</summary>
    /// <exception cref="DatabaseException">The accounts of this program cannot be used.</exception>
    /// <exception cref="IOException">The settings name no reachable cluster, or a program of somebody else uses the port for logins.</exception>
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
            return _accounts.CreateCluster();

        if (AccountHost.FindOther().GetAwaiter().GetResult() is { } cluster)
        {
            ServerLog.LogInfo("Another server keeps the accounts, and may send players here");
            return cluster;
        }

        throw new IOException(AccountHost.PortTaken);
    }

    /// <inheritdoc cref="AccountHost.Leave"/>
    public bool Leave() => _accounts == null || _accounts.Leave();

    public void Dispose()
    {
        _accounts?.Dispose();
        _closing.Cancel();

        // A server that was refused has no membership to end.
        if (_membership?.ContinueWith(static membership => membership.IsCompletedSuccessfully, TaskScheduler.Default).Result == true)
            _membership.Result.DisposeAsync().AsTask().GetAwaiter().GetResult();
    }

    private async Task AwaitMembership(Task membership)
    {
        try
        {
            await membership;
        }
        catch (OperationCanceledException) when (_closing.IsCancellationRequested)
        {
            // The program ends before it has joined.
        }
        catch (Exception exception)
        {
            // A bug, too, leaves the server without a cluster. Its service starts it anew.
            if (exception is not IOException)
                Log.Exception(exception);

            Refusal = exception.Message;
            Runtime.Current.Quit();
        }
    }
}
