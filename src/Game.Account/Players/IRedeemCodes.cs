using Game.Account.Routes;
using Protos;

namespace Game.Account.Players;

/// <summary>Redeems codes. Their rewards arrive as letters.</summary>
[Routes("metagame.redeemCodeHandler")]
public interface IRedeemCodes
{
    /// <summary>The number of characters that a code needs at least. Clients refuse shorter ones.</summary>
    const int ShortestCode = 5;

    [TellsWhenCancelled] Task<DefaultAnswer> RedeemCode(RedeemCodeArgs args);
}
