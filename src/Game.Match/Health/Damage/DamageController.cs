/*
 * Turns a player's status values into factors on damage. HealthController takes the attack factor
 * from the attacker's component, then the defence factor from the owner's. Critical hits are a
 * separate roll outside that chain. Values are read at each call, so a changed status counts from
 * the next one.
 */
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Health;

/// <summary>Applies the attack, defence and critical modifiers from a player's statuses.</summary>
[Reusable]
public sealed partial class DamageController : Behaviour
{
    [Field] private StatusValue? _attackModifierStatusValue;
    [Field] private StatusValue? _killBoostStatusValue;
    [Field] private StatusValue? _criticalChanceStatusValue;
    [Field] private StatusValue? _defenseModifierStatusValue;

    private StatusSystem? _statusSystem;
    private bool _hasDamageImmunity;

    public float AttackModifier => 1 + ValueOf(_attackModifierStatusValue);

    public float KillBoostModifier => ValueOf(_killBoostStatusValue);

    public float DefenseModifier => 1 + ValueOf(_defenseModifierStatusValue);

    /// <summary>The probability that an attack does twice its damage, from 0 to 1.</summary>
    public float CriticalChanceModifier => ValueOf(_criticalChanceStatusValue);

    /// <summary>
    /// The two bonuses are added before multiplying: 0.25 and 0.25 on 51 give 1.5 * 51 = 76.5,
    /// rounded up to 77.
    /// </summary>
    public int ApplyAttackModifier(int baseDamage) => (int)MathF.Ceiling((AttackModifier + KillBoostModifier) * baseDamage);

    public int ApplyDefenceModifier(int baseDamage)
    {
        // Immunity is one flag and not a count, so a single deactivation ends it however often it
        // was activated.
        if (_hasDamageImmunity)
            return 0;

        // Dividing makes further defence worth less: a value of 1 brings 51 down to 26, a value of
        // 3 to 13.
        var reduced = (int)MathF.Ceiling(baseDamage / DefenseModifier);
        return reduced == 0 ? baseDamage : reduced;
    }

    public void ActiveDamageImmunity() => _hasDamageImmunity = true;

    public void DeactiveDamageImmunity() => _hasDamageImmunity = false;

    public bool IsCritical() => GameCore.GameRandom.NextDouble() < CriticalChanceModifier;

    public short ApplyCriticalModifier(short baseDamage, out bool isCritical)
    {
        isCritical = IsCritical();
        return isCritical ? (short)Math.Clamp(baseDamage * 2, short.MinValue, short.MaxValue) : baseDamage;
    }

    public int ApplyCriticalModifier(int baseDamage, out bool isCritical)
    {
        isCritical = IsCritical();
        return isCritical ? baseDamage * 2 : baseDamage;
    }

    protected override void Awake() => _statusSystem = GetComponent<StatusSystem>();

    /// <summary>
    /// Without a status system or value the result is 0, which leaves the factors at 1 and the
    /// critical chance at 0.
    /// </summary>
    private float ValueOf(StatusValue? value) => _statusSystem.Exists() && value.Exists() ? _statusSystem.GetValue(value) : 0;
}
