using Game.Account.Routes;
using Protos;

namespace Game.Account.Players;

/// <summary>What players do with their own accounts.</summary>
[Routes("metagame.playerHandler")]
public interface IPlayers
{
    [RefusesByCode] Task<DefaultAnswer> ChangeName(DefaultArgs name);
}
