/*
 * Turns weapon, melee, special, passive, effect, stack and forced-visibility callbacks into calls
 * on the player's renderer, its status display and its character. Callbacks can arrive while there
 * is no renderer or character, so the handlers test for one and otherwise drop the event. The
 * weapon in hand is held in _slot and _weapon: UpdateWeapon writes them, OnPlayerShot takes the
 * muzzle from them and ShowLastWeaponUsed draws them again. Camera reactions pass through
 * TryGetOwnCamera, so they are felt only where the camera follows this player.
 */
using Game.Match.Abilities;
using Game.Match.Effects;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Visibility;
using Game.Match.Weapons;

namespace Game.Match.Players;

/// <remarks>Weapons, specials and what else the player does.</remarks>
public sealed partial class PlayerRendererController : IShootable, IMelee, ISpecial, IPassiveSkill, IAbilityGraphRendererStep, IEffect, IStack, IForceVisibilityObserver
{
    /// <summary>Shakes the picture of who fires so hard a shot.</summary>
    private const int HeavyDamage = 300;

    /// <summary>
    /// Written together with _weapon in UpdateWeapon, so the two describe the same draw.
    /// </summary>
    private InventorySlotType _slot;
    /// <summary>
    /// Null until UpdateWeapon accepts a first weapon, so readers test it.
    /// </summary>
    private SkillProfile? _weapon;
    /// <summary>
    /// The inventory's previous answer, compared as a whole pair to notice a change of slot or
    /// skill.
    /// </summary>
    private (InventorySlotType Slot, SkillProfile? Skill) _lastWeaponUsed;

    public bool IsWatched => MainPlayer != null && _visibility.Exists() && MainPlayer.VisibilityHolder.IsSame(_visibility);

    /// <summary>A slot has another weapon, or the player took another one into his hand.</summary>
    public void UpdateWeapon(InventorySlotType slotType, SkillProfile? skillProfile, bool forceCreate)
    {
        // A call made during the lock is dropped, not queued: the fields keep their old values,
        // and UnlockWeaponChange replays nothing.
        if (_lockedWeaponChange || !slotType.IsWeapon() || !Renderer.Exists())
            return;

        if (skillProfile == null)
        {
            // Emptying a slot clears the hand only if that slot is the one shown; emptying another
            // leaves the picture alone.
            if (slotType == _slot)
                Renderer.ChangeWeapon(InventorySlotType.None, weapon: null, weaponTexture: null, forceCreate: false);

            return;
        }

        // Must precede the assignment below, after which the profiles would be equal and nothing
        // would be forced. A different profile in the slot already held forces a new model; a
        // weapon from another slot keeps the caller's choice.
        forceCreate |= slotType == _slot && skillProfile != _weapon;
        (_slot, _weapon) = (slotType, skillProfile);
        var look = _inventory.GetWeaponLook(skillProfile);
        if (!look.Exists())
            return;

        Renderer.ChangeWeapon(slotType, look.GetTemplate(skillProfile.Rarity == SkillRarity.Unique), look.GetTextureFromRarity(skillProfile.Rarity), forceCreate);
        // Uses the style as well as the category, because a spear is thrown only in some styles.
        Character!.Throws = IsThrown(skillProfile.Category, _inventory.GetWeaponStyle(skillProfile.Category));
    }

    public void LockWeaponChange() => _lockedWeaponChange = true;

    public void UnlockWeaponChange() => _lockedWeaponChange = false;

    public void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId)
    {
        if (!Renderer.Exists() || !category.IsWeaponSkill())
            return;

        // Firing brings the shooter back to full opacity before the shot is shown.
        Renderer.SetOpacity(1, force: false);
        var look = _weapon == null ? null : _inventory.GetWeaponLook(_weapon);
        // Without a weapon or a look the shot is still animated, only with a null muzzle.
        Renderer.ShowShootAnim(look.Exists() ? look.GetMuzzleFromDamage(damage) : null);
        if (damage >= HeavyDamage && TryGetOwnCamera(out var camera))
            camera.Shake(0.12f, 0.12f, 0);
    }

    public void OnStartMeleeAttack()
    {
        if (!Renderer.Exists())
            return;

        Renderer.Status.ShowMeleeDashEffect(hasNitro: false);
        if (TryGetOwnCamera(out var camera))
            camera.OnMeleeSpear();
    }

    public void OnHitMeleeAttack(bool hasCollided)
    {
        // The dash effect ends whether or not the attack collided; hasCollided is not consulted.
        if (Renderer.Exists())
            Renderer.Status.HideMeleeDashEffect();
    }

    public void OnRoundMeleeAttack(bool isUnique, bool hasKnockback, float radius, float baseRadius)
    {
        if (!Renderer.Exists())
            return;

        Renderer.Status.RoundMeleeTrail(isUnique, hasKnockback, radius);
        if (TryGetOwnCamera(out var camera))
            camera.OnRoundSpear();
    }

    public void StartSpecial(SpecialProperties properties)
    {
        if (!Renderer.Exists())
            return;

        if (properties.Name is "FlyDive" or "Invisibility")
        {
            // Both specials lock the footprints, but only FlyDive turns the walk effect off; for
            // Invisibility this assigns false.
            Renderer.DisableWalkEffect = properties.Name == "FlyDive";
            LockFootSteps(true);
        }

        Renderer.StartSpecialAnim(properties with { IsLocalPlayer = IsWatched });
    }

    public void StopSpecial(SpecialProperties properties)
    {
        if (!Renderer.Exists())
            return;

        if (properties.Name is "FlyDive" or "Invisibility")
        {
            Renderer.DisableWalkEffect = false;
            LockFootSteps(false);
        }

        Renderer.EndSpecialAnim(properties with { IsLocalPlayer = IsWatched });
    }

    public void StartPassive(SpecialProperties properties)
    {
        if (Character.Exists())
            Character.ShowPassiveAnim(properties with { IsLocalPlayer = IsWatched });
    }

    public void StopPassive(SpecialProperties properties)
    {
        if (Character.Exists())
            Character.EndPassiveAnim(properties with { IsLocalPlayer = IsWatched });
    }

    /// <summary>
    /// Passes empty properties; StartPassive still fills in IsLocalPlayer.
    /// </summary>
    public void OnStartPassiveSkillEffect() => StartPassive(default);

    public void OnStopPassiveSkillEffect() => StopPassive(default);

    public void UpdateRendererStep(int step)
    {
        if (Character.Exists())
            Character.ShowSpecialStep(step);
    }

    public void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        if (!Renderer.Exists())
            return;

        switch (effect)
        {
            case EffectType.MolotovFire:
                SwitchFire(FireVfxOrigin.Molotov, true);
                break;
            case EffectType.BuffaloThrust:
                Hop(durationInSeconds);
                break;
            // For a player who is not on the viewer's team the effect is swapped before it reaches
            // the status display. For a teammate the guard fails, no case matches and DoctorsCoat
            // goes through unchanged.
            case EffectType.DoctorsCoat when !_side.IsSameTeam:
                effect = EffectType.DoctorsCoatEnemy;
                break;
            case EffectType.Frozen:
                Renderer.ResetAnimation();
                break;
            case EffectType.KTarget:
                RefreshWarning(VisibilitySpecial.K);
                break;
        }

        // Runs after the switch, which only adds to or replaces what the status display is told.
        Renderer.Status.StartEffect(effect, durationInSeconds, objects);
    }

    public void StopEffect(EffectType effect, params object[] objects)
    {
        if (!Renderer.Exists())
            return;

        if (effect == EffectType.MolotovFire)
            SwitchFire(FireVfxOrigin.Molotov, false);
        else if (effect == EffectType.KTarget)
            RefreshWarning(VisibilitySpecial.None);

        Renderer.Status.StopEffect(effect, objects);
    }

    public void UpdateEffect(EffectType effect, params object[] objects)
    {
    }

    public void OnStackChange(StackType type, int stacks)
    {
        // Zero passes even for a dead player, so a stack display can be emptied after death: 3
        // stacks on a dead player are dropped, 0 is passed on.
        if (Renderer.Exists() && (stacks == 0 || !IsDead))
            Renderer.Status.OnStackChanged(type, stacks);
    }

    public void OnForceVisibility(bool force)
    {
        if (!Character.Exists())
            return;

        Character.Look.OnForceVisibility(force, toOpacity: 1);
        // The X-ray is registered and removed under the same name, so both calls must keep it.
        // Inside a building even force = true takes the removing branch.
        if (force && !IsInsideBuilding)
            Character.Look.AddForceXRay(nameof(OnForceVisibility), enableInBush: true);
        else
            Character.Look.RemoveForceXRay(nameof(OnForceVisibility), enableInBush: true);
    }

    private void UpdateLastWeaponUsed()
    {
        var used = _inventory.GetLastWeaponUsed();
        if (used == _lastWeaponUsed)
            return;

        // Stored before the death test, so a weapon reported while the player is dead counts as
        // seen and is not tried again until the answer changes.
        _lastWeaponUsed = used;
        if (used.Skill != null && !IsDead)
            UpdateWeapon(used.Slot, used.Skill, forceCreate: false);
    }

    private void ShowLastWeaponUsed()
    {
        // Forces the creation itself, because slot and profile equal the stored ones and
        // UpdateWeapon would see no change.
        if (_weapon != null)
            UpdateWeapon(_slot, _weapon, forceCreate: true);
    }

    /// <summary>
    /// Bombs and boomerangs count as thrown in any style. A spear depends on its style: Spear with
    /// style Bow gives true, while category Bow itself gives false.
    /// </summary>
    private static bool IsThrown(SkillCategory category, SkillCategory style) => category switch
    {
        SkillCategory.Bomb or SkillCategory.Boomerang => true,
        SkillCategory.Spear => style is SkillCategory.Bow or SkillCategory.Spear or SkillCategory.FocusThrow,
        _ => false,
    };
}
