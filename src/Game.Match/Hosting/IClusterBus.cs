using Game.Account.Routes;

namespace Game.Match.Hosting;

/// <summary>Carries calls between the servers of a cluster.</summary>
public interface IClusterBus
{
    /// <summary>Asks a server and brings back its answer; fails when it refuses.</summary>
    Task<byte[]> Call(string serverId, Route route, byte[] request, CancellationToken cancellation);

    /// <inheritdoc cref="IClusterServerInterface.Connection"/>
    object? Connection => null;
}
