using Game.Account.Matches;
using Game.Account.Routes;
using Game.Match.Hosting;
using Game.Match.Network;
using Protos;

namespace Thicket.Roles;

/// <summary>Tells the server of accounts of a match server's room, for as long as players may be sent there.</summary>
/// <remarks>
/// It is told again and again: a server of accounts that has begun anew learns of the room in this way, and one that hears nothing looks
/// whether it is still there.
/// </remarks>
/// <param name="guestMode">What is played by guests who come here first; empty when none may.</param>
internal sealed class RoomOffer(Runtime runtime, IClusterServerInterface cluster, ServerDelegate server, string guestMode)
{
    private const double SecondsBetweenOffers = 1;

    /// <summary>Seconds after which players have come who were sent here, or never will.</summary>
    private const int LongestWay = 30;

    private bool _isWithdrawn;

    public async Task Keep()
    {
        server.Ready += () => Send().Forget();
        while (!runtime.IsQuitting)
        {
            await GameTask.Delay(SecondsBetweenOffers, Clock.Unscaled);
            if (server.IsOpen && !(_isWithdrawn && server.IsFree))
                await Send();
        }
    }

    /// <summary>Lets nobody else be sent here, and waits for those who were.</summary>
    public async Task Withdraw()
    {
        _isWithdrawn = true;
        if (!server.IsFree || server.Failure.Length > 0)
            return;

        try
        {
            await IRoomRemote.Over(cluster).WithdrawRoom(new DefaultArgs { Parameter = GameNetworkServer.CurrentMatchId });
        }
        catch (RequestException refusal) when (refusal.Code == QuenzaCodes.Conflict)
        {
            for (var seconds = 0; seconds < LongestWay && server.IsFree; seconds++)
                await GameTask.Delay(1, Clock.Unscaled);
        }
        catch (Exception)
        {
            // Nobody who does not answer can send players here.
        }
    }

    private async Task Send()
    {
        var defines = runtime.Get<ServerDefines>();
        uint port = defines.ServerPort;
        var room = server.DescribeRoom();
        room.Match = new DataMatchInfo
        {
            MatchId = GameNetworkServer.CurrentMatchId,
            Address = $"{(defines.IsLoopback ? "127.0.0.1" : defines.ServerHost)}:{port}",
            GameMode = guestMode,
            Ports = { new PortInfo { Port = port, Protocol = "UDP" }, new PortInfo { Port = port, Protocol = "TCP" } },
        };
        try
        {
            await IRoomRemote.Over(cluster).OfferRoom(room);
        }
        catch (RequestException)
        {
            // The next word may get through.
        }
    }
}
