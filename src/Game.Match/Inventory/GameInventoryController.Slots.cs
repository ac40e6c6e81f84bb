/*
 * Holds the owner's skills by slot and answers which slots accept a category, which are free and
 * what they contain. Contents lie in _skills, indexed by the slot's number. Which slot accepts
 * what comes from the category fields and, for weapon slots, from the weapon behaviours. Searches
 * by category go through GetSlotsWithCategory, which fills a cache on first use.
 * RebuildSkillCategoryCache must run after a weapon behaviour or its category changes, or those
 * searches go on using the old slots.
 */
using System.Diagnostics.CodeAnalysis;
using Game.Match.Skills;

namespace Game.Match.Inventory;

public partial class GameInventoryController
{
    /// <summary>
    /// The length assumes that FourthWeapon has the highest number of the slots that hold
    /// something. A new slot with a higher number would always look empty to GetSkillInSlot.
    /// </summary>
    private readonly SkillProfile?[] _skills = new SkillProfile?[(int)InventorySlotType.FourthWeapon + 1];
    /// <summary>
    /// A category that no slot accepts is stored too, with an empty list, so it is searched for
    /// only once.
    /// </summary>
    private readonly Dictionary<SkillCategory, List<InventorySlotType>> _slotsWithCategoryCache = [];
    /// <summary>
    /// GetAvailableWeaponList hands out this very list, so a rebuild also changes it for callers
    /// that kept it.
    /// </summary>
    private readonly List<SkillCategory> _availableWeaponsCache = [];

    /// <summary>
    /// These fields fix what the slots other than weapons accept. With the defaults, Consumable
    /// finds the first and second consumable slots, while the third takes only ConsumablePurchase.
    /// </summary>
    [Field] private SkillCategory _specialCategorySlot = SkillCategory.Special;
    [Field] private SkillCategory _firstConsumableCategorySlot = SkillCategory.Consumable;
    [Field] private SkillCategory _secondConsumableCategorySlot = SkillCategory.Consumable;
    [Field] private SkillCategory _thirdConsumableCategorySlot = SkillCategory.ConsumablePurchase;
    [Field] private SkillCategory _firstPotionCategorySlot = SkillCategory.MedKit;
    [Field] private SkillCategory _secondPotionCategorySlot = SkillCategory.MedKit;

    /// <summary>All slots in the order in which a skill looks for its place.</summary>
    private static ReadOnlySpan<InventorySlotType> AllSlots =>
    [
        InventorySlotType.Special,
        InventorySlotType.FirstWeapon,
        InventorySlotType.SecondWeapon,
        InventorySlotType.ThirdWeapon,
        InventorySlotType.FourthWeapon,
        InventorySlotType.FirstConsumable,
        InventorySlotType.SecondConsumable,
        InventorySlotType.ThirdConsumable,
        InventorySlotType.FirstMedKit,
        InventorySlotType.SecondMedKit,
    ];

    private static ReadOnlySpan<InventorySlotType> WeaponSlots =>
    [
        InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon, InventorySlotType.FourthWeapon,
    ];

    /// <summary>None for an empty slot and for what is no slot of an inventory.</summary>
    public SkillProfile? GetSkillInSlot(InventorySlotType slotType) => (int)slotType < _skills.Length ? _skills[(int)slotType] : null;

    public bool HasSkillInSlot(InventorySlotType slotType) => GetSkillInSlot(slotType) != null;

    public bool TryGetSkillInSlot(InventorySlotType slotType, [NotNullWhen(true)] out SkillProfile? skillProfile)
    {
        skillProfile = GetSkillInSlot(slotType);
        return skillProfile != null;
    }

    /// <summary>The slots that accept a category, the one that is filled first in front. Do not change the list.</summary>
    public List<InventorySlotType> GetSlotsWithCategory(SkillCategory category)
    {
        // Callers share the cached list, and a change to it would alter later answers for the
        // category.
        if (!_slotsWithCategoryCache.TryGetValue(category, out var slots))
            _slotsWithCategoryCache[category] = slots = FindSlotsWithCategory(category);

        return slots;
    }

    /// <summary>
    /// FindAll makes a new list in the same order, so the result may be changed without harm to the
    /// cache.
    /// </summary>
    public List<InventorySlotType> GetFreeSlots(List<InventorySlotType> slots) => slots.FindAll(slot => !HasSkillInSlot(slot));

    public bool SupportsCategory(SkillCategory category) => GetSlotsWithCategory(category).Count > 0;

    /// <summary>
    /// False both when all fitting slots are taken and when no slot accepts the category;
    /// SupportsCategory tells the two apart.
    /// </summary>
    public bool HasFreeSlotOfCategory(SkillCategory category) => FindFreeSlot(category) != InventorySlotType.None;

    /// <summary>How many med-kits the owner has.</summary>
    public int QuantityOfHealthKit() =>
        (HasSkillInSlot(InventorySlotType.FirstMedKit) ? 1 : 0) + (HasSkillInSlot(InventorySlotType.SecondMedKit) ? 1 : 0);

    public int GetWeaponsCount()
    {
        var count = 0;
        foreach (var slot in WeaponSlots)
            count += HasSkillInSlot(slot) ? 1 : 0;

        return count;
    }

    /// <summary>The category that a slot accepts.</summary>
    public SkillCategory GetSupportedCategory(InventorySlotType slot) => slot switch
    {
        InventorySlotType.None => SkillCategory.None,
        InventorySlotType.Special => _specialCategorySlot,
        InventorySlotType.FirstConsumable => _firstConsumableCategorySlot,
        InventorySlotType.SecondConsumable => _secondConsumableCategorySlot,
        InventorySlotType.ThirdConsumable => _thirdConsumableCategorySlot,
        InventorySlotType.FirstMedKit => _firstPotionCategorySlot,
        InventorySlotType.SecondMedKit => _secondPotionCategorySlot,
        _ => GetWeaponSkillBehaviour(slot)!.Category,
    };

    /// <summary>The first skill of a category that the owner holds, and where.</summary>
    public (SkillProfile Skill, InventorySlotType Slot)? GetAnySkillProfile(SkillCategory category)
    {
        // The category that the slot accepts decides; the category of the skill itself is not
        // compared.
        foreach (var slot in GetSlotsWithCategory(category))
        {
            if (GetSkillInSlot(slot) is { } skill)
                return (skill, slot);
        }

        return null;
    }

    /// <summary>The kinds of the character's weapons, whether it holds one or not.</summary>
    public List<SkillCategory> GetAvailableWeaponList() => _availableWeaponsCache;

    /// <summary>Sorts the slots anew, after a weapon slot accepts something else.</summary>
    protected void RebuildSkillCategoryCache()
    {
        // The slot lists are only dropped here and found again when asked for, whereas the weapon
        // kinds are refilled at once.
        _slotsWithCategoryCache.Clear();
        _availableWeaponsCache.Clear();
        foreach (var slot in WeaponSlots)
        {
            var behaviour = GetWeaponSkillBehaviour(slot);
            // Weapon slots without a behaviour are left out, so an index in this list is not the
            // number of a weapon slot. Two slots of one category list it twice.
            if (behaviour.Exists())
                _availableWeaponsCache.Add(behaviour.Category);
        }
    }

    private List<InventorySlotType> FindSlotsWithCategory(SkillCategory category)
    {
        var slots = new List<InventorySlotType>();
        foreach (var slot in AllSlots)
        {
            // The check for a behaviour must come first, because GetSupportedCategory reads the
            // category of a weapon slot from its behaviour and would fail without one.
            if ((!slot.IsWeapon() || GetWeaponSkillBehaviour(slot).Exists()) && GetSupportedCategory(slot) == category)
                slots.Add(slot);
        }

        return slots;
    }

    /// <summary>
    /// Takes the first empty slot in the order of AllSlots: with the first med-kit slot full and
    /// the second empty, it returns SecondMedKit.
    /// </summary>
    private InventorySlotType FindFreeSlot(SkillCategory category)
    {
        foreach (var slot in GetSlotsWithCategory(category))
        {
            if (!HasSkillInSlot(slot))
                return slot;
        }

        return InventorySlotType.None;
    }
}
