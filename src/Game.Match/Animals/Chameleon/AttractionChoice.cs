/*
 * Picks one item per call of Find by scanning the droppables in the taste's radius and keeping the
 * best so far. The physics casts come after the cheaper filters, and Compare ranks only what
 * passes them all. HasRoom serves twice, for the player and for team members who could take the
 * item instead. The owner's components are read at construction, so the owner must already have
 * them by then.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Drops;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Finds the best item for the tongue, leaving out those that a team member is about to take.</summary>
internal sealed partial class AttractionChoice(AttractController owner, AttractionTaste taste)
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    /// <summary>
    /// Caps the search: with more colliders in range, those beyond the buffer's 20 places are not
    /// considered.
    /// </summary>
    private const int MostThings = 20;

    private static readonly InventorySlotType[] Weapons = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    private readonly Collider[] _found = new Collider[MostThings];
    private readonly VisibilityController? _visibility = owner.GetComponent<VisibilityController>();
    private readonly float _tongueRadius = owner.GetComponent<CapsuleCollider>() is { } body ? body.Radius / 2 : 0;

    private Vector3 Position => owner.Transform.Position;

    public DroppableController? Find()
    {
        DroppableController? best = null;
        var found = _found.AsSpan(0, Physics.OverlapSphere(Position, taste.Radius, _found, GameplayHelper.DroppableMask));
        foreach (var collider in found)
        {
            // Requires a SkillProfile, which lets Compare read it without a check. On a tie the
            // item found first stays, as Compare has to be negative.
            if (collider.GetComponent<DroppableController>() is { IsBeingAttracted: false, SkillProfile: { } skill } thing
                && IsToTaste(skill.Category)
                && IsWanted(thing, skill)
                && IsAhead(thing)
                && IsReachable(thing)
                && (!best.Exists() || Compare(thing, best) < 0))
                best = thing;
        }

        // The buffer lives on between searches, so it is emptied to keep no references to items.
        found.Clear();
        return best;
    }

    /// <summary>
    /// With an empty category list only consumables pass; med-kits have to be listed.
    /// </summary>
    private bool IsToTaste(SkillCategory category) => category == SkillCategory.Consumable || taste.Categories.Contains(category);

    /// <summary>True if the item is useful to the player and no team member stands close enough to take it.</summary>
    private bool IsWanted(DroppableController thing, SkillProfile skill)
    {
        if (IsNear(thing, owner.SceneObject) || !HasRoom(owner.SceneObject, skill))
            return false;

        if (GameCore.TeamManager is not { } teams)
            return true;

        foreach (var member in teams.GetTeamObjects(owner.NetId, strongOnly: false))
        {
            if (member.Exists() && member != owner.SceneObject && IsNear(thing, member) && Takes(member, thing, skill))
                return false;
        }

        return true;
    }

    /// <summary>Minions do not take items, except for a fetcher with the item that it was sent for.</summary>
    private static bool Takes(SceneObject member, DroppableController thing, SkillProfile skill) =>
        member.GetComponent<PlayerController>() is { IsChild: true }
            ? member.GetComponent<IFetcher>() is { } child && child.DroppableTarget == thing
            : HasRoom(member, skill);

    private bool IsNear(DroppableController thing, SceneObject player) =>
        Vector3.Distance(player.Transform.Position, thing.Transform.Position) <= taste.IgnoreRadius;

    private bool IsAhead(DroppableController thing)
    {
        var (forward, way) = (owner.Transform.Forward, thing.Transform.Position - Position);
        // Height is ignored, and the angle splits evenly: 120 degrees allow 60 to each side, so an
        // item at 50 passes and one at 70 does not.
        return GameplayHelper.AngleBetween(new Vector2(forward.X, forward.Z), new Vector2(way.X, way.Z)) <= taste.Angle / 2;
    }

    private bool IsReachable(DroppableController thing)
    {
        var way = thing.Transform.Position - Position;
        var distance = way.Length();
        var obstacles = GameplayHelper.ObstaclesProjectileHitMask;
        // The wide sweep catches edges that the ray would slip past, and both end at the item, so
        // walls behind it do not count. An item without a VisibilityController passes the last
        // test.
        return !Physics.SphereCast(Position, _tongueRadius, way, out _, distance, obstacles)
            && !Physics.Raycast(Position, way, distance, obstacles)
            && (thing.GetComponent<VisibilityController>() is not { } visibility || visibility.IsVisibleBy(_visibility) != VisibilityStatus.Invisible);
    }

    /// <summary>Compares two items; negative if the first is better.</summary>
    private int Compare(DroppableController one, DroppableController other)
    {
        var isHeal = one.IsSkillCategory(SkillCategory.MedKit);
        var isOtherHeal = other.IsSkillCategory(SkillCategory.MedKit);
        if (taste.DoesHealHasPriority && isHeal != isOtherHeal)
            return isHeal ? -1 : 1;

        // Among med-kits with priority, rarity is ignored and the nearer one wins.
        var isByRarity = !(taste.DoesHealHasPriority && isHeal) && one.SkillProfile!.Rarity != other.SkillProfile!.Rarity;
        // Operands are swapped so that the higher rarity comes first: 3 against 1 compares 1 to 3,
        // which is negative and favours the first item.
        return isByRarity
            ? other.SkillProfile!.Rarity.CompareTo(one.SkillProfile!.Rarity)
            : DistanceTo(one).CompareTo(DistanceTo(other));
    }

    private float DistanceTo(DroppableController thing) => Vector3.DistanceSquared(thing.Transform.Position, Position);

    /// <summary>
    /// A player without an inventory has room for nothing.
    /// </summary>
    private static bool HasRoom(SceneObject player, SkillProfile skill) =>
        player.GetComponent<GameInventoryController>() is { } inventory
        && skill.Category switch
        {
            SkillCategory.MedKit => !AreTaken(inventory, InventorySlotType.FirstMedKit, InventorySlotType.SecondMedKit),
            SkillCategory.Consumable => !AreTaken(inventory, InventorySlotType.FirstConsumable, InventorySlotType.SecondConsumable),
            _ => !HasAsGood(inventory, skill),
        };

    private static bool AreTaken(GameInventoryController inventory, InventorySlotType one, InventorySlotType other) =>
        inventory.HasSkillInSlot(one) && inventory.HasSkillInSlot(other);

    /// <summary>
    /// Equal rarity counts as good enough: holding rarity 2 rules out another 2 of that category
    /// but not a 3. A category that is not held gives false, even when the three slots are full.
    /// </summary>
    private static bool HasAsGood(GameInventoryController inventory, SkillProfile skill)
    {
        foreach (var slot in Weapons)
        {
            if (inventory.GetSkillInSlot(slot) is { } held && held.Category == skill.Category && held.Rarity >= skill.Rarity)
                return true;
        }

        return false;
    }
}
