/*
 * Turns a hit into lost shield and health. Take is the main path: it runs the damage through
 * attack, defence and reducer modifiers, reports the expected figures, lets the shields absorb
 * their part, stores what is left and hands over to HealthDeath when health reaches zero. Amplify
 * is a separate static step that Take does not call, so its result has to be passed in as the
 * damage. Setup has to run before Take, or the defence modifier is left out.
 */
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Objects;

namespace Game.Match.Health;

/// <summary>Works out the effect of damage on a health, applies it, and notifies attacker and observers.</summary>
[Reusable]
internal sealed partial class HealthDamage(HealthController health, HealthShields shields, HealthDeath death)
{
    private DamageController? _damageController;

    /// <summary>
    /// The floor for stored health. With 1 for an owner who can't die, a hit never brings health
    /// below 1, so Take does not reach the call to Fall.
    /// </summary>
    private int LeastHealth => health.CantDie ? 1 : 0;

    public void Setup() => _damageController = health.GetComponent<DamageController>();

    /// <summary>Applies the damage modifiers of the attacker, then those of the victim.</summary>
    public static int Amplify(ref HitData hit, SceneObject victim, out SceneObject? attacker)
    {
        var damage = hit.Damage;
        attacker = GameNetworkHelper.GetObjectFromNetIdValue(hit.AttackerId);
        // Without an attacker the victim's amplifiers are skipped as well.
        if (!attacker.Exists())
            return damage;

        // Each amplifier gets the result of the one before and may change the hit itself, so the
        // order of components matters.
        foreach (var amplifier in attacker.Each<IDamageAmplifier>())
            damage = amplifier.AmplifyDamage(damage, victim, ref hit);

        foreach (var amplifier in victim.Each<IDamageAmplifier>())
            damage = amplifier.AmplifyDamage(damage, victim, ref hit);

        return damage;
    }

    /// <summary>Notifies the attacker's components on this machine of the damage dealt. A minion's owner is notified, too.</summary>
    public void Report(short finalDamage, short damageWithoutLevelDifference, ChangeHealthOrigin origin, SceneObject attacker)
    {
        var data = new AttackerCauseDamageData(finalDamage, damageWithoutLevelDifference, origin, health.SceneObject, health);
        Tell(attacker, data);
        if (attacker.GetComponent<PlayerController>() is { IsBot: true } bot)
            Tell(GameNetworkHelper.GetObjectFromNetIdValue(bot.ParentNetId), data with { IsFromMinion = true });
    }

    /// <summary>Takes damage; false when it had no effect.</summary>
    public bool Take(int damage, SceneObject? attacker, ChangeHealthOrigin origin, bool bypassInvincibility, bool isCritical)
    {
        var modified = Modify(damage, attacker, origin);
        var isDown = health.IsDead();
        if (modified == 0 || isDown || (health.Invincible && !bypassInvincibility))
        {
            // A hit that is blocked or reduced to nothing is still reported, with its raw damage
            // and zero as the final figures. An owner who is already down causes no report.
            if (!isDown)
                ReportToAll(0, damage, 0, origin, attacker);

            return false;
        }

        var shieldBefore = health.CurrentShield;
        // Caps the reported figures at the health that can be lost: with 30 health and an owner
        // who can't die, a hit of 50 is reported as 29. Damage that finite shields will absorb
        // still counts in the report.
        var most = health.CurrentHealth - LeastHealth;
        var afterLevels = LevelDifference.Apply(modified, health.PlayerController, attacker, origin);
        ReportToAll(
            Math.Min(shields.ForeseeInfinite(afterLevels), most),
            damage,
            Math.Min(shields.ForeseeInfinite(modified), most),
            origin,
            attacker);

        // Absorbing lowers the stored shield, so shieldBefore has to be read earlier.
        var harm = shields.Absorb(afterLevels, origin);
        // The kit check stands last because it consumes the kit. With 30 health, a harm of 30
        // triggers it and 29 does not.
        if (!health.CantDie && health.CurrentHealth - harm < 1 && TryUseKitBeforeDie(origin))
            harm = 0;

        // Read only now, since the kit may just have changed the health.
        var healthBefore = health.CurrentHealth;
        health.Store(Math.Max(healthBefore - harm, LeastHealth), health.CurrentShield, origin, isCritical);
        health.NotifyObservers(healthBefore - health.CurrentHealth, shieldBefore - health.CurrentShield, origin, attacker, isCritical);
        if (health.CurrentHealth < 1)
            death.Fall(attacker, origin);

        return true;
    }

    private static void Tell(SceneObject? attacker, in AttackerCauseDamageData data)
    {
        foreach (var part in attacker.Each<IAttacker>())
            part.OnCauseDamage(data);
    }

    private int Modify(int damage, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        // AvoidDamageController skips only the attacker's modifier; defence and reducers still
        // apply.
        if (attacker.Exists() && !health.AvoidDamageController && attacker.GetComponent<DamageController>() is { } attack)
            damage = attack.ApplyAttackModifier(damage);

        if (_damageController.Exists())
            damage = _damageController.ApplyDefenceModifier(damage);

        foreach (var reducer in health.SceneObject.Each<IDamageReducer>())
            damage = reducer.ReduceDamage(damage, origin, attacker);

        return damage;
    }

    private void ReportToAll(int finalDamage, int rawDamage, int damageWithoutLevelDifference, ChangeHealthOrigin origin, SceneObject? attacker)
    {
        if (!attacker.Exists())
            return;

        var final = HealthController.Saturate(finalDamage);
        var withoutLevelDifference = HealthController.Saturate(damageWithoutLevelDifference);
        Report(final, withoutLevelDifference, origin, attacker);
        if (attacker.GetComponent<NetworkIdentity>() is { } identity)
            health.RpcOnBeingHit(final, HealthController.Saturate(rawDamage), withoutLevelDifference, origin, identity.NetId);
    }

    /// <summary>Uses a med-kit in place of taking the last hit, if the owner has one and an item that allows it.</summary>
    private bool TryUseKitBeforeDie(ChangeHealthOrigin origin)
    {
        if (!health.Inventory.Exists()
            || health.Inventory.GetAnySkillProfile(SkillCategory.MedKit) is not { } kit
            || health.GetComponent<IUseKitBeforeDie>() is not { } use)
            return false;

        var percentage = kit.Skill.SkillData.Get<short>(NetworkDataType.Heal);
        // Health drops to zero first, so that the heal counts from there and not from the health
        // left before the hit.
        health.Store(0, health.CurrentShield, origin);
        health.HealPercent(MathF.Ceiling(use.EffectivenessPercentage * percentage), ChangeHealthOrigin.HealUseKitBeforeDie, force: true);
        health.Inventory.UseSkillInSlot(kit.Slot, GameCore.Tick, removeAfterUse: true);
        health.RpcOnUseHealthKitBeforeDie();
        return true;
    }
}
