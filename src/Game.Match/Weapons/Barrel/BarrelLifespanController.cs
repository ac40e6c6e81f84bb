/*
 * Listens on the player for whatever ends their hiding, and passes it to
 * BarrelController.DoUnspawn. The barrel adds this component to its player when it starts on the
 * server, and destroys it when it reveals them. Several events may report the same hit, which does
 * no harm, as DoUnspawn ignores a barrel that is already broken.
 */
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Items;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Weapons;

/// <summary>On the server, breaks a player's barrel when they are hit or attack. The barrel takes the damage of that hit.</summary>
public sealed class BarrelLifespanController : GameBehaviour, IDamageReducer, IHealth, IShootable, ISpecialServer, IConsumableServer
{
    public BarrelController BarrelController { get; set; } = null!;

    /// <summary>
    /// Poison and damage below 1 pass through unchanged and leave the barrel whole. Any other hit,
    /// say of 30, becomes 0.
    /// </summary>
    public int ReduceDamage(int damage, ChangeHealthOrigin origin)
    {
        if (damage < 1 || origin.IsPoisonDamage())
            return damage;

        BarrelController.DoUnspawn();
        return 0;
    }

    public void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId) => BarrelController.DoUnspawn();

    public void OnSpecialUsed(SpecialGameInput specialGameInput, SkillProfile skill)
    {
        // Set before the barrel can break, and also for specials that leave it whole.
        skill.SkillData.Set(true, NetworkDataType.WasInsideBarrel);
        OnSkillUsed(skill.Category, skill.SubCategory, skill.AbilityGraphId);
    }

    public void OnConsumableUsed(SkillSubCategory subCategory, int abilityGraphId) => OnSkillUsed(SkillCategory.Consumable, subCategory, abilityGraphId);

    void IHealth.OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        if (!origin.IsPoisonDamage() && (damage > 0 || shield > 0))
            BarrelController.DoUnspawn();
    }

    void IHealth.OnFall() => BarrelController.DoUnspawn();

    /// <summary>
    /// Only skills with CancelBarrel break the barrel; one without a skill object in the
    /// configuration does not.
    /// </summary>
    private void OnSkillUsed(SkillCategory category, SkillSubCategory subCategory, int abilityGraphId)
    {
        var skills = GameCore.Config.SkillsConfig;
        if (skills.HasSkillObject(category, subCategory, abilityGraphId) && skills.GetSkillObject(category, subCategory, abilityGraphId).CancelBarrel)
            BarrelController.DoUnspawn();
    }
}
