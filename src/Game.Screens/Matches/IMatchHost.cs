using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Network;

namespace Game.Screens.Matches;

/// <summary>What the program offers for matches: it makes them, and may host them itself.</summary>
public interface IMatchHost
{
    /// <summary>Made when first asked for, because all animals and rules take a while to load.</summary>
    MatchFactory Matches { get; }

    /// <summary>The player's server of accounts as match servers see it, if that is in this program and for him alone; his matches are then hosted here.</summary>
    IClusterServerInterface? Accounts { get; }

    /// <summary>Both ends of a match that counts for nothing, and for which nobody needs an account: to learn the game.</summary>
    (GameNetworkServer Server, GameNetworkClientLocal Player) HostPractice(string gameMode, string charId, string playerName);
}
