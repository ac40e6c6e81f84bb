using Game.Account.Routes;
using Protos;

namespace Game.Account.BattlePass;

/// <summary>Pays what players have reached on the battle pass, and sells them points.</summary>
[Routes("metagame.battlePassRoadHandler")]
public interface IBattlePass
{
    [Panics] Task<ClaimBattlePassRoadAnswer> ClaimFreeBattlePassRoad(DefaultArgs battlePassId);
    [Panics] Task<ClaimBattlePassRoadAnswer> ClaimPremiumBattlePassRoad(DefaultArgs battlePassId);
    [Panics] Task<DefaultAnswer> PurchaseBattlePassPoints(PurchaseBattlePassPointsArgs args);
}
