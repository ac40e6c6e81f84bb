/*
 * Declares the requests by which a client claims a tier or buys points; the method, not an
 * argument, decides which road is claimed.
 */
using Game.Account.Routes;
using Protos;

namespace Game.Account.BattlePass;

/// <summary>Claims rewards of the battle pass, and buys points.</summary>
[Routes("metagame.battlePassRoadHandler")]
public interface IBattlePass
{
    [Panics] Task<ClaimBattlePassRoadAnswer> ClaimFreeBattlePassRoad(DefaultArgs battlePassId);
    [Panics] Task<ClaimBattlePassRoadAnswer> ClaimPremiumBattlePassRoad(DefaultArgs battlePassId);
    [Panics] Task<DefaultAnswer> PurchaseBattlePassPoints(PurchaseBattlePassPointsArgs args);
}
