/*
 * Answers damage that the bat causes while its flight is in use with a fixed heal at once,
 * followed by the inherited regeneration. The bite qualifies because LowFlightController delivers
 * its hit before Finish ends the flight.
 */
using Game.Match.Health;
using Game.Match.Instincts;

namespace Game.Match.Animals;

/// <summary>Heals the bat over time after a bite in flight.</summary>
public sealed partial class SpeedLifeRegenOnSkillDamagePrimalInstinct : RegenPrimalInstinct, IAttacker
{
    [Field] private int _initialHealthBoost = 150;

    protected override ChangeHealthOrigin Origin => ChangeHealthOrigin.BatLowFlightDamage;

    public void OnCauseDamage(AttackerCauseDamageData data)
    {
        if (!IsServer || !IsEnabled || IsActive || data.FinalDamage < 1 || GetComponent<LowFlightController>()?.InUse() != true)
            return;

        Health.HealAmount(_initialHealthBoost, Origin, force: false);
        StartRegen();
    }
}
