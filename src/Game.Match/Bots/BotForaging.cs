using System.Numerics;
using Engine.Physics;
using Game.Match.Drops;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Bots;

/// <summary>Selects items on the ground for a bot to pick up.</summary>
[Reusable]
public sealed partial class BotForaging(PlayerBotController bot)
{
    [Dependency] private static partial PhysicsWorld Physics { get; }

    private readonly Collider[] _items = new Collider[50];
    private readonly Collider[] _players = new Collider[50];
    private int _count;
    private DroppableController? _fetched;

    private static RandomSource Random => GameCore.GameRandom;

    private GameInventoryController Inventory => bot.Inventory;

    private BotMemory Memory => bot.Memory;

    private BotProfileConfig Profile => bot.BotProfile;

    /// <summary>Searches the surroundings for items. By chance the bot may skip a kind of item and keep its previous choice.</summary>
    public void Scan()
    {
        if (IsPickingUp())
            return;

        _count = Physics.OverlapSphere(bot.Transform.Position, Profile.ScanDropRange, _items, GameplayHelper.DroppableMask);
        if (Random.NextDouble() <= Profile.SelectWeaponProb)
            Memory.DesiredWeapon = ChooseWeapon();

        if (Random.NextDouble() <= Profile.SelectPotionProb && !bot.Supplies.SlotsPotionIsFull)
            Memory.DesiredPotion = ChooseNearest(SkillCategory.MedKit);

        if (Random.NextDouble() <= Profile.SelectConsumableProb && !bot.Supplies.SlotsConsumableIsFull)
            Memory.DesiredConsumable = ChooseNearest(SkillCategory.Consumable);
    }

    public void GrabDesiredWeapon()
    {
        if (!(Memory.DesiredWeapon is var weapon && weapon.Exists() && IsWanted(weapon) && Fetch(weapon)))
            Memory.DesiredWeapon = null;
    }

    public void GrabDesiredPotion()
    {
        if (!(Memory.DesiredPotion is var potion && potion.Exists() && !bot.Supplies.SlotsPotionIsFull && Fetch(potion)))
            Memory.DesiredPotion = null;
    }

    public void GrabDesiredConsumable()
    {
        if (!(Memory.DesiredConsumable is var consumable && consumable.Exists() && !bot.Supplies.SlotsConsumableIsFull && Fetch(consumable)))
            Memory.DesiredConsumable = null;
    }

    /// <summary>Moves to an item. Returns false if the bot cannot get there.</summary>
    private bool Fetch(DroppableController item)
    {
        var place = item.Transform.Position;
        if (!bot.Safety.IsRedZoneSafe(place))
            return false;

        bot.Path.SetTarget(place);
        _fetched = item;
        return bot.Path.HasPath || IsWithinReach(item);
    }

    /// <summary>True while the bot picks an item up. It finishes that before it selects another one.</summary>
    private bool IsPickingUp() =>
        _fetched.Exists() && (_fetched == Memory.DesiredWeapon || _fetched == Memory.DesiredPotion || _fetched == Memory.DesiredConsumable) && IsWithinReach(_fetched);

    private bool IsWithinReach(DroppableController item) => DistanceTo(item) < BotPacing.PickupRadius * BotPacing.PickupRadius;

    private DroppableController? ChooseWeapon()
    {
        DroppableController? best = null;
        foreach (var item in _items.AsSpan(0, _count))
        {
            if (item.GetComponent<DroppableController>() is { } weapon && IsWanted(weapon) && IsBetter(weapon, best) && IsWorthIt(weapon.Transform.Position))
                best = weapon;
        }

        return best;
    }

    private DroppableController? ChooseNearest(SkillCategory category)
    {
        DroppableController? best = null;
        foreach (var item in _items.AsSpan(0, _count))
        {
            if (item.GetComponent<DroppableController>() is { } candidate && candidate.IsSkillCategory(category)
                && (!best.Exists() || DistanceTo(candidate) < DistanceTo(best)) && IsWorthIt(candidate.Transform.Position))
                best = candidate;
        }

        return best;
    }

    /// <summary>True if the weapon fits an empty slot or is better than the one in its slot.</summary>
    private bool IsWanted(DroppableController item)
    {
        if (item.SkillProfile is not { Category: not (SkillCategory.Consumable or SkillCategory.MedKit) and var category } offered
            || Inventory.GetSlotsWithCategory(category) is not [var first, ..])
            return false;

        return Inventory.HasFreeSlotOfCategory(category) || Inventory.GetSkillInSlot(first)!.Rarity < offered.Rarity;
    }

    private bool IsBetter(DroppableController weapon, DroppableController? best)
    {
        if (!best.Exists())
            return true;

        var (rarity, bestRarity) = (weapon.SkillProfile!.Rarity, best.SkillProfile!.Rarity);
        return rarity > bestRarity || (rarity == bestRarity && DistanceTo(weapon) < DistanceTo(best));
    }

    private float DistanceTo(DroppableController item) => Vector3.DistanceSquared(item.Transform.Position, bot.Transform.Position);

    /// <summary>True if no other player is closer and the path is safe. Searching a path takes longest, so it comes last.</summary>
    private bool IsWorthIt(Vector3 place) =>
        bot.IsOnSafeArea(place) && !IsSomebodyNearer(place) && !BotHazards.CheckPointInsideBombRange(place) && bot.Path.HasSafePath(place);

    private bool IsSomebodyNearer(Vector3 place)
    {
        var own = Vector3.DistanceSquared(place, bot.Transform.Position);
        var count = Physics.OverlapSphere(place, Profile.DroppableCheckPlayerRange, _players, GameplayHelper.PlayerMask);
        foreach (var player in _players.AsSpan(0, count))
        {
            // Minions do not pick up items, and those nearby mostly belong to the bot.
            if (player.SceneObject != bot.SceneObject
                && player.GetComponent<PlayerController>() is not { IsChild: true }
                && Vector3.DistanceSquared(player.Transform.Position, place) <= own)
                return true;
        }

        return false;
    }
}
