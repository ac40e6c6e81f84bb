using Engine.Network;
using Game.Match.Animals;
using Game.Match.Drops;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Weapons;
using Game.Platform.Collections;
using Game.Platform.Ui;

namespace Game.Match.Guards;

/// <summary>The skills of a guard, which carries either a spear or a bow.</summary>
[Reusable]
public sealed partial class GuardInventoryController : GameInventoryController
{
    [Field] private ThrowSkillBehaviour _spearSkillBehaviour = null!;
    [Field] private ThrowSkillBehaviour _bowSkillBehaviour = null!;

    [Sync(Hook = nameof(ChangeBaseSkillBehaviour))] private partial SkillCategory SelectedCategory { get; set; }

    /// <summary>On the server, arms the guard with a spear or, for any other category, with a bow.</summary>
    public void ChangeBehaviour(SkillCategory category)
    {
        if (!ServerOnly())
            return;

        SelectedCategory = category;
        ChangeBaseSkillBehaviour(category);
    }

    /// <summary>Lets a unique guard drop one weapon, of a kind that its killer can use.</summary>
    public override void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
        if (GetComponent<PlayerController>() is not { IsGuardUnique: true })
        {
            base.OnDied(attacker, killerWeapon);
            return;
        }

        var weapons = this.WeaponSkills.FindAll(static weapon => weapon is { Skill: not null, Slot: not InventorySlotType.FourthWeapon });
        weapons.Shuffle(_random);
        var usable = attacker.Exists() && attacker.GetComponent<GameInventoryController>() is { } killer ? killer.UsableWeaponCategories : null;
        DropSkill(weapons.Find(weapon => usable?.Contains(weapon.Skill!.Category) != false).Skill);
    }

    protected override void StartCallback()
    {
        // The server arms guards as soon as it makes them, before most clients receive them.
        if (!IsServer && SelectedCategory != SkillCategory.None)
            ChangeBaseSkillBehaviour(SelectedCategory);

        base.StartCallback();
    }

    private void ChangeBaseSkillBehaviour(SkillCategory category) =>
        ChangeSecondWeapon(category == SkillCategory.Spear ? _spearSkillBehaviour : _bowSkillBehaviour);
}
