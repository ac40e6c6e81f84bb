/*
 * Carries the contents of the slots from the server to the clients, with one synced property for
 * each slot. When a value arrives, its hook calls ReceiveSkill, which builds the skill, puts it
 * into the slot and lets ShowSkill tell listeners, observers and aiming components. ReadSkills
 * fills all slots from the present values without calling ShowSkill. GetSkillData and SetSkillData
 * translate between a slot and its property. A new slot therefore needs a property, a hook, a case
 * in both of them and a place in AllSlots.
 */
using Engine.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Inventory;

/// <remarks>The order of the properties here is their order on the wire.</remarks>
public partial class GameInventoryController
{
    /// <summary>Clients learn that a slot's skill, the first, has taken the place of another; either may be none.</summary>
    public event Action<SkillProfile?, SkillProfile?>? OnAddNewSkill;

    /// <summary>
    /// A hook is given only the new data and not the slot it belongs to, so each property has a
    /// hook of its own that adds the slot.
    /// </summary>
    [Sync(Hook = nameof(SyncSpecial))] private partial ProfileDataStruct Special { get; set; }
    [Sync(Hook = nameof(SyncFirstWeapon))] private partial ProfileDataStruct FirstWeapon { get; set; }
    [Sync(Hook = nameof(SyncSecondWeapon))] private partial ProfileDataStruct SecondWeapon { get; set; }
    [Sync(Hook = nameof(SyncThirdWeapon))] private partial ProfileDataStruct ThirdWeapon { get; set; }
    [Sync(Hook = nameof(SyncFourthWeapon))] private partial ProfileDataStruct FourthWeapon { get; set; }
    [Sync(Hook = nameof(SyncFirstConsumable))] private partial ProfileDataStruct FirstConsumable { get; set; }
    [Sync(Hook = nameof(SyncSecondConsumable))] private partial ProfileDataStruct SecondConsumable { get; set; }
    [Sync(Hook = nameof(SyncThirdConsumable))] private partial ProfileDataStruct ThirdConsumable { get; set; }
    /// <summary>
    /// The two potion properties belong to the slots FirstMedKit and SecondMedKit.
    /// </summary>
    [Sync(Hook = nameof(SyncFirstPotion))] private partial ProfileDataStruct FirstPotion { get; set; }
    [Sync(Hook = nameof(SyncSecondPotion))] private partial ProfileDataStruct SecondPotion { get; set; }

    /// <summary>What is added to the range of the owner's weapons.</summary>
    [Sync] public partial short RangeWeaponModifier { get; private set; }

    /// <summary>1 to 4 for the weapon slots, 0 before any was used.</summary>
    [Sync] private partial byte LastWeaponUsed { get; set; }

    /// <summary>The owner never picks anything up.</summary>
    [Field, Sync] public partial bool CantCollectDroppables { get; set; }

    private void SyncSpecial(ProfileDataStruct data) => ReceiveSkill(InventorySlotType.Special, data);
    private void SyncFirstWeapon(ProfileDataStruct data) => ReceiveSkill(InventorySlotType.FirstWeapon, data);
    private void SyncSecondWeapon(ProfileDataStruct data) => ReceiveSkill(InventorySlotType.SecondWeapon, data);
    private void SyncThirdWeapon(ProfileDataStruct data) => ReceiveSkill(InventorySlotType.ThirdWeapon, data);
    private void SyncFourthWeapon(ProfileDataStruct data) => ReceiveSkill(InventorySlotType.FourthWeapon, data);
    private void SyncFirstConsumable(ProfileDataStruct data) => ReceiveSkill(InventorySlotType.FirstConsumable, data);
    private void SyncSecondConsumable(ProfileDataStruct data) => ReceiveSkill(InventorySlotType.SecondConsumable, data);
    private void SyncThirdConsumable(ProfileDataStruct data) => ReceiveSkill(InventorySlotType.ThirdConsumable, data);
    private void SyncFirstPotion(ProfileDataStruct data) => ReceiveSkill(InventorySlotType.FirstMedKit, data);
    private void SyncSecondPotion(ProfileDataStruct data) => ReceiveSkill(InventorySlotType.SecondMedKit, data);

    /// <summary>
    /// Data of length 0 stands for an empty slot. Otherwise a new object is built on each call, so
    /// after an update a client holds another instance even for the same skill, and references kept
    /// from before no longer show the slot's content.
    /// </summary>
    private static SkillProfile? ReadSkill(ProfileDataStruct data) => data.Data.Length > 0 ? new SkillProfile(data) : null;

    /// <summary>
    /// Must match SetSkillData case by case, or a slot would be written to one property and read
    /// from another. Each slot in AllSlots has a case here, so ReadSkills does not reach the
    /// default.
    /// </summary>
    private ProfileDataStruct GetSkillData(InventorySlotType slot) => slot switch
    {
        InventorySlotType.Special => Special,
        InventorySlotType.FirstWeapon => FirstWeapon,
        InventorySlotType.SecondWeapon => SecondWeapon,
        InventorySlotType.ThirdWeapon => ThirdWeapon,
        InventorySlotType.FourthWeapon => FourthWeapon,
        InventorySlotType.FirstConsumable => FirstConsumable,
        InventorySlotType.SecondConsumable => SecondConsumable,
        InventorySlotType.ThirdConsumable => ThirdConsumable,
        InventorySlotType.FirstMedKit => FirstPotion,
        InventorySlotType.SecondMedKit => SecondPotion,
        _ => default,
    };

    /// <summary>
    /// A slot without a case is ignored without an error. This writes only the synced value; it
    /// does not touch _skills or call ShowSkill.
    /// </summary>
    private void SetSkillData(InventorySlotType slot, ProfileDataStruct data)
    {
        switch (slot)
        {
            case InventorySlotType.Special: Special = data; break;
            case InventorySlotType.FirstWeapon: FirstWeapon = data; break;
            case InventorySlotType.SecondWeapon: SecondWeapon = data; break;
            case InventorySlotType.ThirdWeapon: ThirdWeapon = data; break;
            case InventorySlotType.FourthWeapon: FourthWeapon = data; break;
            case InventorySlotType.FirstConsumable: FirstConsumable = data; break;
            case InventorySlotType.SecondConsumable: SecondConsumable = data; break;
            case InventorySlotType.ThirdConsumable: ThirdConsumable = data; break;
            case InventorySlotType.FirstMedKit: FirstPotion = data; break;
            case InventorySlotType.SecondMedKit: SecondPotion = data; break;
        }
    }

    /// <summary>On a client that has just met the owner, fills the slots.</summary>
    private void ReadSkills()
    {
        foreach (var slot in AllSlots)
            Hold(slot, ReadSkill(GetSkillData(slot)));
    }

    private void ReceiveSkill(InventorySlotType slot, ProfileDataStruct data)
    {
        // On a host the skill itself is put into the slot.
        if (GameCore.IsServer)
            return;

        // Has to be read before Hold puts the new skill in, because ShowSkill needs the old one
        // and can find only the new one in the slot.
        var before = GetSkillInSlot(slot);
        Hold(slot, ReadSkill(data));
        ShowSkill(slot, before);
    }

    /// <summary>Tells everything on this client that shows what the owner holds.</summary>
    private void ShowSkill(InventorySlotType slot, SkillProfile? before)
    {
        // Read from the slot and not passed in, so callers must fill the slot first. It is null
        // when the slot was emptied, and listeners are told of that too.
        var skill = GetSkillInSlot(slot);
        OnAddNewSkill?.Invoke(skill, before);
        // Observers hear of it after the event's listeners and before the aiming components, with
        // the same pair: the new skill first, then the old one.
        foreach (var observer in _inventoryObservers)
            observer.OnSkillAdded(skill, before);

        // Only weapon slots concern the aiming components; specials, consumables and med-kits stop
        // here.
        if (!slot.IsWeapon())
            return;

        // All aiming components on the owner get the slot and its skill, also when the skill is
        // null because the weapon is gone.
        foreach (var aim in GetComponents<IAimWeapon>())
            aim.UpdateWeapon(slot, skill, forceCreate: true);
    }
}
