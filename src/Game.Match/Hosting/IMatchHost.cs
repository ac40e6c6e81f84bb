using Game.Match.Network;
using Protos;

namespace Game.Match.Hosting;

/// <summary>Hosts the player's matches in his own program. One whose accounts are on another machine has no such service, and plays there.</summary>
public interface IMatchHost
{
    /// <summary>Offers a room for the player's next match to the server of accounts; call it before he looks for one.</summary>
    Task OfferRoom();

    /// <summary>The server of a match that was found, if it is the one in the offered room; none when the match runs elsewhere.</summary>
    GameNetworkServer? Host(DataMatchInfo match);

    /// <summary>Both ends of a match that counts for nothing, and for which nobody needs an account: to learn the game, or to try a character.</summary>
    (GameNetworkServer Server, GameNetworkClientLocal Player) HostPractice(string gameMode, string charId, string playerName);
}
