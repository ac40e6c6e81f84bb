/*
 * Takes a hit on the server from its raw damage to lost health. OnReceiveHit lets the amplifiers
 * of both sides change the damage and passes it to TakeDamage, which applies attack, defence and
 * reducers. The attacker is then told the expected loss, before CalculateDamage applies levels and
 * wears out the shields. What remains is stored, the owner's observers are notified, and Fall
 * follows if no health is left.
 */
using Game.Match.Animals;
using Game.Match.Items;
using Game.Match.Network;
using Game.Match.Skills;
using Game.Platform.Objects;

namespace Game.Match.Health;

public partial class HealthController
{
    public void OnReceiveHit(HitData hit)
    {
        if (!IsServer)
            return;

        // Amplifiers may mark the hit as critical through the reference, so IsCritical must be
        // read only after this call.
        var damage = AmplifyDamage(ref hit, out var attacker);
        TakeDamage(damage, attacker, hit.SkillCategory.ToChangeHealthOrigin(), bypassInvincibility: false, hit.IsCritical);
    }

    /// <summary>On the server, the damage of a hit after what makes the attacker's hits, and then hits on the owner, harder.</summary>
    public int AmplifyDamage(ref HitData hit, out SceneObject? attackerObject)
    {
        attackerObject = null;
        if (!ServerOnly())
            return 0;

        var damage = hit.Damage;
        attackerObject = GameNetworkHelper.GetObjectFromNetIdValue(hit.AttackerId);
        // Without an attacker the owner's own amplifiers are skipped too.
        if (!attackerObject.Exists())
            return damage;

        // Both loops pass the owner as victim, which is how an amplifier tells dealing from
        // receiving. A gun's first pellet between two players is cut in both: 100 to 90, then to
        // 81.
        foreach (var amplifier in attackerObject.Each<IDamageAmplifier>())
            damage = amplifier.AmplifyDamage(damage, SceneObject, ref hit);

        foreach (var amplifier in SceneObject.Each<IDamageAmplifier>())
            damage = amplifier.AmplifyDamage(damage, SceneObject, ref hit);

        return damage;
    }

    /// <summary>On the server, hurts the owner; false when nothing of it came through.</summary>
    public bool TakeDamage(int damage, SceneObject? attackerObj, ChangeHealthOrigin origin, bool bypassInvincibility, bool isCritical)
    {
        if (!ServerOnly())
            return false;

        // Secondary health takes the damage as it came, before attack, defence, levels or shields
        // change it.
        if (IsUsingSecondaryHealth && SecondaryHealthController.Exists())
            return SecondaryHealthController.TakeDamage(damage);

        var modified = ModifyDamage(damage, attackerObj, origin);
        var isDown = IsDead();
        // A blocked hit is still reported to the attacker with 0 health lost, unless the owner was
        // already down.
        if (modified == 0 || isDown || (Invincible && !bypassInvincibility))
        {
            if (!isDown)
                OnCauseDamage(0, damage, 0, origin, attackerObj);

            return false;
        }

        // Read before CalculateDamage wears out the shields, or the loss of shield could not be
        // told below.
        var shieldBefore = CurrentShield;
        // Caps the reported loss at what can be lost: with 30 health a hit of 50 reports at most
        // 30, or 29 if the owner cannot die.
        var most = CurrentHealth - LeastHealth;
        OnCauseDamage(
            Math.Min(ReduceByPassiveShields(ReduceDeltaLevelDamage(modified, attackerObj, origin)), most),
            damage,
            Math.Min(ReduceByPassiveShields(modified), most),
            origin,
            attackerObj);

        var harm = CalculateDamage(modified, attackerObj, origin);
        // The kit is tried last, because trying it uses it up. It sets the health itself, so no
        // harm is left to subtract.
        if (!CantDie && CurrentHealth - harm < 1 && TryUseKitBeforeDie(origin))
            harm = 0;

        // Read after the kit, so that its healing does not distort the loss told to observers.
        var healthBefore = CurrentHealth;
        Store(Math.Max(healthBefore - harm, LeastHealth), CurrentShield, origin, isCritical);
        NotifyObservers(healthBefore - CurrentHealth, shieldBefore - CurrentShield, origin, attackerObj, isCritical);
        if (CurrentHealth < 1)
            Fall(attackerObj, origin);

        return true;
    }

    /// <summary>On the server, what is left of a damage after the difference of levels and the shields, which wear out by it.</summary>
    public int CalculateDamage(int damage, SceneObject? attackerObj, ChangeHealthOrigin origin)
    {
        if (!ServerOnly())
            return 0;

        damage = ReduceDeltaLevelDamage(damage, attackerObj, origin);
        foreach (var shield in _inheritedShields)
        {
            if (shield.Exists())
                damage = ApplyShield(shield, damage, origin);

            // Stops here so that the remaining shields do not wear out for nothing.
            if (damage == 0)
                return 0;
        }

        return _shield.Exists() ? ApplyShield(_shield, damage, origin) : damage;
    }

    /// <summary>How much health a damage would cost as things stand. Nothing changes by it.</summary>
    public int CalculateTookDamageWithoutMutations(int damage)
    {
        if (Invincible)
            return 0;

        // Each shield is asked only about what those before it let through. Levels and defence are
        // not counted.
        foreach (var shield in _inheritedShields)
            damage -= ProtectionOf(shield, damage);

        damage -= ProtectionOf(_shield, damage);
        return Math.Min(Math.Max(damage, 0), CurrentHealth);
    }

    private int LeastHealth => CantDie ? 1 : 0;

    private static int ProtectionOf(Shield? shield, int damage) => shield.Exists() ? shield.CalculateShieldProtection(damage) : 0;

    /// <summary>
    /// Each step works on the result of the one before. Immunity gives 0 in the defence step, and
    /// TakeDamage stops on a final 0.
    /// </summary>
    private int ModifyDamage(int damage, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        if (attacker.Exists() && !_avoidDamageController && attacker.GetComponent<DamageController>() is { } attack)
            damage = attack.ApplyAttackModifier(damage);

        if (_damageController.Exists())
            damage = _damageController.ApplyDefenceModifier(damage);

        foreach (var reducer in SceneObject.Each<IDamageReducer>())
            damage = reducer.ReduceDamage(damage, origin);

        return damage;
    }

    /// <summary>Heals with a med-kit in place of the last hit, if the owner has one and what it takes to use it in time.</summary>
    private bool TryUseKitBeforeDie(ChangeHealthOrigin origin)
    {
        if (!_inventory.Exists()
            || _inventory.GetAnySkillProfile(SkillCategory.MedKit) is not { } kit
            || GetComponent<IUseKitBeforeDie>() is not { } use)
            return false;

        var percentage = kit.Skill.SkillData.Get<short>(NetworkDataType.Heal);
        // Health goes to 0 first, so that the kit replaces what was left instead of adding to it.
        // A kit of 50 at an effectiveness of 0.5 heals 25 percent of the maximum, before heal
        // modifiers. It is forced because Heal otherwise refuses an owner who is down.
        Store(0, CurrentShield, origin);
        HealPercent(MathF.Ceiling(use.EffectivenessPercentage * percentage), ChangeHealthOrigin.HealUseKitBeforeDie, force: true);
        _inventory.UseSkillInSlot(kit.Slot, Tick, removeAfterUse: true);
        RpcOnUseHealthKitBeforeDie();
        return true;
    }
}
