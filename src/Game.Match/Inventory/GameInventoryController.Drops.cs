using Engine.Network;
using Game.Match.Drops;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Collections;
using Game.Platform.Events;
using Game.Platform.Reporting;

namespace Game.Match.Inventory;

public partial class GameInventoryController
{
    [Field] private ScriptableEvent? _firstConsumableDropEvent;
    [Field] private ScriptableEvent? _secondConsumableDropEvent;
    [Field] private ScriptableEvent? _thirdConsumableDropEvent;
    [Field] private ScriptableEvent? _medkitDropEvent;

    private bool _isSpectating;

    /// <summary>On the server, the owner has lost a skill to the ground.</summary>
    public event Action<SceneObject, SkillProfile>? OnDropSkill;

    /// <summary>This client watches the owner, and is told what happens to its things.</summary>
    public void SetIsSpectating(bool isSpectating) => _isSpectating = isSpectating;

    /// <summary>On the server, lets a copy of a skill fall near the owner. What the owner holds stays as it is.</summary>
    /// <param name="skill">The skill, if any.</param>
    /// <param name="isDead">Only skills that are lost in death fall.</param>
    /// <param name="origin">Why it falls.</param>
    /// <param name="playerId">The player whose action made it fall; 0 for nobody's.</param>
    public void DropSkill(SkillProfile? skill, bool isDead = true, DropOrigin origin = DropOrigin.Death, uint playerId = 0)
    {
        if (!GameCore.IsServer || skill == null || (isDead && !skill.SkillData.Get<bool>(NetworkDataType.DropOnDie)))
            return;

        if (skill.SkillData.Has<bool>(NetworkDataType.GivenSkill))
            skill.SkillData.Set(false, NetworkDataType.GivenSkill);

        DroppableSpawner.Drop(CopyOf(skill), Transform.Position, origin, playerId);
        OnDropSkill?.Invoke(SceneObject, skill);
    }

    /// <summary>On the server, lets a new skill fall near the owner.</summary>
    public void DropSkillByRarity(SkillObject skillObj, SkillRarity rarity)
    {
        if (GameCore.IsServer && skillObj.GetSkillProfile(rarity) is { } skill)
            DroppableSpawner.Drop(skill, Transform.Position, DropOrigin.Death);
    }

    public virtual void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
        foreach (var slot in AllSlots)
            DropSkill(GetSkillInSlot(slot));
    }

    /// <summary>Takes the weapons of a player who will return. Unique ones can be won back from the ground.</summary>
    public void RespawnDrop()
    {
        foreach (var weapon in WeaponSkills)
        {
            if (weapon.Skill is not { } skill)
                continue;

            var skillObject = skill.Rarity == SkillRarity.Unique ? BuildSkillObject(weapon) : null;
            if (skillObject.Exists())
                DropSkillByRarity(skillObject, SkillRarity.Unique);

            RemoveSkillInSlot(weapon.Slot);
        }
    }

    /// <summary>Gives the owner two simple weapons of its own kinds.</summary>
    public void ResetWeapon()
    {
        var weapons = WeaponSkills;
        weapons.Shuffle(Tick);
        AddWeaponFromWeaponAndRarity(weapons[0], SkillRarity.Uncommon);
        AddWeaponFromWeaponAndRarity(weapons[^1], SkillRarity.Uncommon);
    }

    /// <summary>Gives the owner a new weapon of the kind that a slot holds or accepts.</summary>
    public void AddWeaponFromWeaponAndRarity((SkillProfile? Skill, InventorySlotType Slot) weapon, SkillRarity rarity)
    {
        var skillObject = BuildSkillObject(weapon);
        if (skillObject.Exists() && skillObject.GetSkillProfile(rarity) is { } skill)
            AddSkill(skill, out _);
    }

    /// <summary>The plainest skill of a weapon's kind; none, and a report, when content has none.</summary>
    public SkillObject? BuildSkillObject((SkillProfile? Skill, InventorySlotType Slot) weapon)
    {
        try
        {
            return GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(weapon.Skill?.Category ?? GetSupportedCategory(weapon.Slot));
        }
        catch (Exception exception)
        {
            ObservabilityToolsWrapper.RecordException(exception);
            return null;
        }
    }

    [ClientCall(Channel = 3)] private partial void RpcOnSkillDropped(string slotName, string effectName, uint netId);

    private void TellOfSteal(InventorySlotType slot) => RpcOnSkillDropped(slot.ToString(), nameof(EffectType.RaccoonSteal), NetId);

    private void OnRpcOnSkillDropped(string slotName, string effectName, uint netId)
    {
        if ((netId != NetId && !_isSpectating) || !Enum.TryParse(slotName, out InventorySlotType slot) || !Enum.TryParse(effectName, out EffectType effect))
            return;

        var dropEvent = slot switch
        {
            InventorySlotType.FirstConsumable => _firstConsumableDropEvent,
            InventorySlotType.SecondConsumable => _secondConsumableDropEvent,
            InventorySlotType.ThirdConsumable => _thirdConsumableDropEvent,
            InventorySlotType.FirstMedKit or InventorySlotType.SecondMedKit => _medkitDropEvent,
            _ => null,
        };
        if (dropEvent.Exists())
            dropEvent.Invoke(new GameplayUIEventParams(effect));
    }
}
