using Game.Account.Routes;

namespace Game.Match.Hosting;

/// <summary>Carries calls between the servers of a cluster.</summary>
public interface IClusterBus
{
    /// <summary>Sends a request to a server and returns its answer. The task fails when the server refuses.</summary>
    Task<byte[]> Call(string serverId, Route route, byte[] request, CancellationToken cancellation);

    /// <inheritdoc cref="IClusterServerInterface.Connection"/>
    object? Connection => null;
}
