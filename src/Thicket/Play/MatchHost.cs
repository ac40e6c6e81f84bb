/*
 * Gives access to the program's match factory and to the account server, which is null unless it
 * runs inside this program, and pairs a new server with a local client for practice.
 */
using Backend.Matches;
using Game.Account.Connection;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Screens.Matches;
using Thicket.Serve;

namespace Thicket.Play;

/// <summary>Creates the matches of this program's player.</summary>
/// <param name="accounts">The account server, if it is inside this program.</param>
internal sealed class MatchHost(MatchProgram program, QuenzaClusterServer? accounts) : IMatchHost
{
    public MatchFactory Matches => program.Matches;

    public IClusterServerInterface? Accounts => accounts;

    public (GameNetworkServer Server, GameNetworkClientLocal Player) HostPractice(string gameMode, string charId, string playerName)
    {
        // The character and name go only into this pass; the client receives just its token and
        // player ID.
        var pass = GuestPass.Create(charId, playerName);
        return (new GameNetworkServer(LocalMetagame.CreateCluster(gameMode), new QuenzaRoomRemote()), new GameNetworkClientLocal(new PlayerCredentials(pass.AccessToken, pass.PlayerId)));
    }
}
