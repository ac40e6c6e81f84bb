using Game.Account.Routes;
using Protos;

namespace Game.Account.Players;

/// <summary>Takes codes that are good for presents, which arrive in the player's mail.</summary>
[Routes("metagame.redeemCodeHandler")]
public interface IRedeemCodes
{
    [TellsWhenCancelled] Task<DefaultAnswer> RedeemCode(RedeemCodeArgs args);
}
