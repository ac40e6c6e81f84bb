using Backend.Matches;
using Game.Account.Routes;
using Game.Match.Hosting;

namespace Thicket.Roles;

/// <summary>Takes the calls of a match server to the metagame server inside the same program.</summary>
internal sealed class BackendBus(GuestServer server) : IClusterBus
{
    public Task<byte[]> Call(string serverId, Route route, byte[] request, CancellationToken cancellation) =>
        Task.Run(() => server.Answer(route.Name, request), cancellation);
}
