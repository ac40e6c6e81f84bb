using Backend.Matches;
using Game.Account.Routes;
using Game.Match.Hosting;

namespace Thicket.Serve;

/// <summary>Answers the requests of a match server whose players are all guests.</summary>
internal sealed class GuestBus(GuestServer server) : IClusterBus
{
    public Task<byte[]> Call(string serverId, Route route, byte[] request, CancellationToken cancellation) =>
        Task.Run(() => server.Answer(route.Name, request), cancellation);
}
