using Game.Account.Routes;
using Protos;

namespace Game.Account.Players;

/// <summary>Redeems codes. Their rewards arrive as letters.</summary>
[Routes("metagame.redeemCodeHandler")]
public interface IRedeemCodes
{
    [TellsWhenCancelled] Task<DefaultAnswer> RedeemCode(RedeemCodeArgs args);
}
