using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Network;

namespace Game.Screens.Matches;

/// <summary>Creates matches, and can host them in this program.</summary>
public interface IMatchHost
{
    /// <summary>Created at the first use, because loading all animals and rules takes a while.</summary>
    MatchFactory Matches { get; }

    /// <summary>
    /// The interface for match servers of an account server that runs in this program for one player. This program then hosts the player's matches.
    /// </summary>
    IClusterServerInterface? Accounts { get; }

    /// <summary>
    /// Creates the server and the client of a match without any effect on the account, which needs no login. For the tutorial and practice.
    /// </summary>
    (GameNetworkServer Server, GameNetworkClientLocal Player) HostPractice(string gameMode, string charId, string playerName);
}
