using Backend.Matches;
using Game.Account.Matches;
using Game.Match.Hosting;
using Game.Match.Network;
using Protos;

namespace Thicket.Roles;

/// <summary>Hosts matches beside the server of accounts in this program.</summary>
internal sealed class MatchHost(AccountHost accounts) : IMatchHost
{
    private readonly QuenzaClusterServer _cluster = accounts.CreateCluster();

    public Task OfferRoom()
    {
        GameNetworkServer.RenewMatchId();
        return IRoomRemote.Over(_cluster).OfferRoom(new DataMatchInfo { MatchId = GameNetworkServer.CurrentMatchId });
    }

    public GameNetworkServer? Host(DataMatchInfo match) =>
        match.MatchId == GameNetworkServer.CurrentMatchId ? new GameNetworkServer(_cluster, new QuenzaRoomRemote()) : null;

    public (GameNetworkServer Server, GameNetworkClientLocal Player) HostPractice(string gameMode, string charId, string playerName)
    {
        var pass = GuestPass.Create(charId, playerName);
        return HostPractice(gameMode, new PlayerCredentials(pass.AccessToken, pass.PlayerId));
    }

    /// <inheritdoc cref="IMatchHost.HostPractice"/>
    public static (GameNetworkServer Server, GameNetworkClientLocal Player) HostPractice(string gameMode, IPlayerCredentials guest)
    {
        GameNetworkServer.RenewMatchId();
        return (new GameNetworkServer(LocalMetagame.CreateCluster(gameMode), new QuenzaRoomRemote()), new GameNetworkClientLocal(guest));
    }
}
