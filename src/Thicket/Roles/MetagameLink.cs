using Backend.Cluster;
using Backend.Storage;
using Game.Account.Connection;
using Game.Match.Hosting;

namespace Thicket.Roles;

/// <summary>Decides where the match server of this program finds the metagame, and holds what that takes.</summary>
internal sealed partial class MetagameLink(RoleOptions options) : IDisposable
{
    [Dependency] private static partial ServerDefines Defines { get; }

    /// <summary>None when this program hosts matches only.</summary>
    private readonly AccountHost? _accounts = Defines.TollanEnabled || Defines.IsInCluster ? null : new AccountHost(options, isPublic: true);

    private QuenzaCluster? _membership;

    /// <summary>Somebody plays on a further match server that this program has opened.</summary>
    public bool HasPlayers => _accounts is { HasPlayers: true };

    /// <summary>Finds the metagame as match servers call it.</summary>
    /// <exception cref="DatabaseException">The accounts of this program cannot be used.</exception>
    /// <exception cref="IOException">The cluster cannot be reached.</exception>
    public QuenzaClusterServer Open()
    {
        if (Defines.IsInCluster)
        {
            try
            {
                _membership = Membership.Join(out var metagame).GetAwaiter().GetResult();
                return metagame;
            }
            catch (IOException exception)
            {
                ServerLog.LogException(exception, "Failed to initialize quenza server!");
                throw;
            }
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
        return LocalMetagame.CreateCluster(options.Mode);
    }

    /// <inheritdoc cref="AccountHost.Leave"/>
    public bool Leave() => _accounts == null || _accounts.Leave();

    public void Dispose()
    {
        _accounts?.Dispose();
        _membership?.DisposeAsync().AsTask().GetAwaiter().GetResult();
    }
}
