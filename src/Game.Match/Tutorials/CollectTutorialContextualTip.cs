using System.Numerics;
using Game.Match.Animals;
using Game.Match.Drops;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;

namespace Game.Match.Tutorials;

/// <summary>Helps while something useful lies nearby.</summary>
public abstract partial class CollectTutorialContextualTip : BaseTutorialContextualTip
{
    /// <summary>Arrows still point at what the player has gone away from a little.</summary>
    private const float Slack = 4;

    [Field] public float Distance { get; protected set; }

    /// <summary>Many arrows would only confuse somebody who needs just one thing.</summary>
    [Field] private bool _isNearestOnly;

    public sealed override IEnumerable<DroppableController> Targets =>
        _isNearestOnly ? Find(Distance).OrderBy(drop => Vector3.DistanceSquared(drop.Transform.Position, Player.Transform.Position)).Take(1) : Find(Distance + Slack);

    /// <summary>There is still something that an arrow points at.</summary>
    public sealed override bool IsStillTrue => IsWanted && Targets.Any();

    protected sealed override bool IsAvailable => Player.GetComponent<GameInventoryController>().Exists() && IsWanted && Find(Distance).Any();

    /// <summary>The player has room for such things.</summary>
    protected abstract bool IsWanted { get; }

    protected GameInventoryController Inventory => Player.GetComponent<GameInventoryController>()!;

    /// <summary>Whether the player would like to have what lies there.</summary>
    protected abstract bool IsUseful(SkillProfile skill);

    private IEnumerable<DroppableController> Find(float distance) =>
        from seen in GameplayHelper.GetVisibleObjectsInRange(Player.GetComponent<VisibilityController>()!, distance, GameplayHelper.DroppableMask).ToArray()
        let droppable = seen.GetComponent<DroppableController>()
        where droppable.Exists() && IsValid(droppable, distance)
        select droppable;

    private bool IsValid(DroppableController droppable, float distance) =>
        !droppable.IsInsideBuilding && droppable.SkillProfile is { } skill && RedZoneHolder.IsPositionSafe(droppable.Transform.Position)
        && Vector3.DistanceSquared(droppable.Transform.Position, Player.Transform.Position) <= distance * distance && IsUseful(skill) && !droppable.IsUnderOthers(Player);
}

/// <summary>Helps while a weapon lies nearby that the player could use, and he has hands for it.</summary>
public sealed partial class CollectWeaponsTutorialContextualTip : CollectTutorialContextualTip
{
    private static readonly InventorySlotType[] Slots = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    /// <summary>Helps only players who have no weapon at all.</summary>
    [Field] private bool _isForUnarmed;

    public CollectWeaponsTutorialContextualTip() => Distance = 20;

    protected override bool IsWanted => _isForUnarmed ? !Array.Exists(Slots, Inventory.HasSkillInSlot) : Array.Exists(Slots, slot => !Inventory.HasSkillInSlot(slot));

    /// <summary>He has none of that kind, or a worse one.</summary>
    protected override bool IsUseful(SkillProfile skill) =>
        Inventory.UsableWeaponCategories.Contains(skill.Category)
        && !Array.Exists(Slots, slot => Inventory.GetSkillInSlot(slot) is { } held && held.Category == skill.Category && held.Rarity >= skill.Rarity);
}

/// <summary>Helps while a med-kit lies nearby that the player could carry.</summary>
public sealed partial class CollectHealthKitTutorialContextualTip : CollectTutorialContextualTip
{
    public CollectHealthKitTutorialContextualTip() => Distance = 12;

    protected override bool IsWanted => Inventory.HasFreeSlotOfCategory(SkillCategory.MedKit);

    protected override bool IsUseful(SkillProfile skill) => skill.SubCategory == SkillSubCategory.Heal && IsWanted;
}
