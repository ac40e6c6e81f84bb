using System.Numerics;
using Game.Match.Animals;
using Game.Match.Drops;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;

namespace Game.Match.Tutorials;

/// <summary>A tip for moments when something useful lies nearby.</summary>
public abstract partial class CollectTutorialContextualTip : BaseTutorialContextualTip
{
    /// <summary>Distance in world units that the player may move away before the arrows disappear.</summary>
    private const float DistanceToKeepArrows = 4;

    /// <summary>Seconds between two searches for targets: a search in each frame would cost too much.</summary>
    private const double SecondsBetweenSearches = 0.3;

    [Field] public float Distance { get; protected set; }

    /// <summary>Whether only the nearest droppable gets an arrow. Several arrows would confuse a player who needs just one.</summary>
    [Field] private bool _isNearestOnly;

    private DroppableController[] _targets = [];
    private double _nextSearch;

    public sealed override bool HasArrows => true;

    public sealed override IEnumerable<DroppableController> Targets
    {
        get
        {
            var now = Runtime.Current.Time.Now;
            if (now >= _nextSearch)
            {
                _nextSearch = now + SecondsBetweenSearches;
                var found = Find(DistanceOfArrows);
                _targets = _isNearestOnly ? [.. found.OrderBy(DistanceSquaredTo).Take(1)] : [.. found];
            }

            return _targets.Where(drop => drop.Exists() && IsWithin(drop, DistanceOfArrows));
        }
    }

    /// <summary>Whether an arrow still has a target.</summary>
    public sealed override bool IsStillTrue => IsWanted && Targets.Any();

    protected sealed override bool IsAvailable => Player.GetComponent<GameInventoryController>().Exists() && IsWanted && Find(Distance).Any();

    /// <summary>Whether the player has room for the droppables that the tip is about.</summary>
    protected abstract bool IsWanted { get; }

    protected GameInventoryController Inventory => Player.GetComponent<GameInventoryController>()!;

    private float DistanceOfArrows => _isNearestOnly ? Distance : Distance + DistanceToKeepArrows;

    /// <summary>Whether the player can use a skill on the ground.</summary>
    protected abstract bool IsUseful(SkillProfile skill);

    private IEnumerable<DroppableController> Find(float distance) =>
        from seen in GameplayHelper.GetVisibleObjectsInRange(Player.GetComponent<VisibilityController>()!, distance, GameplayHelper.DroppableMask).ToArray()
        let droppable = seen.GetComponent<DroppableController>()
        where droppable.Exists() && IsValid(droppable, distance)
        select droppable;

    private bool IsValid(DroppableController droppable, float distance) =>
        !droppable.IsInsideBuilding && droppable.SkillProfile is { } skill && RedZoneHolder.IsPositionSafe(droppable.Transform.Position)
        && IsWithin(droppable, distance) && IsUseful(skill) && !droppable.IsUnderOthers(Player);

    private bool IsWithin(DroppableController droppable, float distance) => DistanceSquaredTo(droppable) <= distance * distance;

    private float DistanceSquaredTo(DroppableController droppable) => Vector3.DistanceSquared(droppable.Transform.Position, Player.Transform.Position);
}

/// <summary>A tip for moments when a weapon lies nearby that the player can use and has a free slot for.</summary>
public sealed partial class CollectWeaponsTutorialContextualTip : CollectTutorialContextualTip
{
    private static readonly InventorySlotType[] Slots = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    /// <summary>Whether the tip is only for players without any weapon.</summary>
    [Field] private bool _isForUnarmed;

    public CollectWeaponsTutorialContextualTip() => Distance = 20;

    protected override bool IsWanted => _isForUnarmed ? !Array.Exists(Slots, Inventory.HasSkillInSlot) : Array.Exists(Slots, slot => !Inventory.HasSkillInSlot(slot));

    /// <summary>Whether the player has no weapon of this kind, or a worse one.</summary>
    protected override bool IsUseful(SkillProfile skill) =>
        Inventory.UsableWeaponCategories.Contains(skill.Category)
        && !Array.Exists(Slots, slot => Inventory.GetSkillInSlot(slot) is { } held && held.Category == skill.Category && held.Rarity >= skill.Rarity);
}

/// <summary>A tip for moments when a med-kit lies nearby that the player has room for.</summary>
public sealed partial class CollectHealthKitTutorialContextualTip : CollectTutorialContextualTip
{
    public CollectHealthKitTutorialContextualTip() => Distance = 12;

    protected override bool IsWanted => Inventory.HasFreeSlotOfCategory(SkillCategory.MedKit);

    protected override bool IsUseful(SkillProfile skill) => skill.SubCategory == SkillSubCategory.Heal && IsWanted;
}
