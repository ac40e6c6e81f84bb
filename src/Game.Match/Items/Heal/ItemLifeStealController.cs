/*
 * Runs the same checks on client and server when the wearer causes damage. If all of them pass,
 * the client shows the teeth on the victim and the server gives the heal.
 */
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Simulation;

namespace Game.Match.Items;

/// <summary>Heals a hurt wearer by a part of the damage of their hard hits on players.</summary>
[ItemAttr(Percentage)]
public sealed partial class ItemLifeStealController : BaseItemController, IAttacker
{
    private const string Percentage = "life_steal_percentage";
    private const int LeastHeal = 9;

    public void OnCauseDamage(AttackerCauseDamageData data)
    {
        var config = GameCore.Config.Find<ItemConfig>()!;
        var damage = config.LifeStealUseDamageWithoutLevelDifference ? data.DamageWithoutLevelDifference : data.FinalDamage;
        // Rounding up comes before the comparison with the least heal: at 0.125, a hit of 64 gives
        // 8 and heals nothing, while 65 gives 8.125, so 9, and heals.
        var amount = (int)MathF.Ceiling(damage * Get(Percentage));
        if (damage < 1
            || amount < LeastHeal
            || GetComponent<HealthController>() is not { } health
            || !config.LifeStealDamageOriginsToHeal.Contains(data.Origin)
            || !data.HealthControllerReceivingDamage.Exists()
            || !data.HealthControllerReceivingDamage.IsPlayer
            || health.CurrentHealth > health.MaxHealth * 2 / 3)
            return;

        if (IsClient)
            data.ObjectReceivingDamage.StartEffect(EffectType.VampireTeeth);
        if (IsServer)
            health.HealAmount(amount, ChangeHealthOrigin.HealLifeSteal, force: false);
    }
}
