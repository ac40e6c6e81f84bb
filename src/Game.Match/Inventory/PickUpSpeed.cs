using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>The time that a player has to stand on a droppable to pick it up, with permanent and temporary boosts.</summary>
[Reusable]
internal sealed partial class PickUpSpeed(GameInventoryController inventory)
{
    [Dependency] private partial BoostCounter Shared { get; }

    private readonly List<TemporaryPickupBoost> _temporary = [];
    private IPickupBoost[] _lasting = [];

    /// <summary>Ticks to pick something up without any boost.</summary>
    public int UsualTicks { get; set; } = 90;

    public void FindBoosts() => _lasting = inventory.GetComponents<IPickupBoost>();

    public int TicksFor(SkillProfile? skill, DropOrigin dropOrigin, uint dropOriginNetId)
    {
        var isWeapon = skill is { Category: not (SkillCategory.Consumable or SkillCategory.MedKit) };
        var wasDropped = dropOrigin != DropOrigin.Death || dropOriginNetId != 0;
        var ticks = skill is { Rarity: SkillRarity.Unique } ? 2 * UsualTicks : UsualTicks;
        foreach (var boost in _lasting)
        {
            ticks = isWeapon ? boost.BoostPickupWeaponSpeed(ticks) : boost.BoostPickupConsumableSpeed(ticks);
            if (wasDropped)
            {
                ticks = isWeapon
                    ? boost.BoostPickupDroppedWeaponSpeed(ticks, dropOrigin, dropOriginNetId)
                    : boost.BoostPickupDroppedConsumableSpeed(ticks, dropOrigin, dropOriginNetId);
            }
        }

        foreach (var boost in _temporary)
            ticks = isWeapon ? boost.ApplyWeaponBoost(ticks) : boost.ApplyConsumableBoost(ticks);

        return ticks;
    }

    /// <summary>On the server, adds a temporary boost that ends at a tick or, with -1, when it is removed.</summary>
    public TemporaryPickupBoost Add(float weaponBoost, float consumableBoost, int endTick)
    {
        var boost = new TemporaryPickupBoost(Shared.Next++, weaponBoost, consumableBoost, endTick);
        _temporary.Add(boost);
        if (GameInventoryController.IsDedicatedServer)
            inventory.RpcAddTemporaryPickupBoost(boost.Id, weaponBoost, consumableBoost, endTick);

        return boost;
    }

    /// <summary>On the server, removes a boost.</summary>
    public void Remove(TemporaryPickupBoost boost)
    {
        if (_temporary.Remove(boost) && GameInventoryController.IsDedicatedServer)
            inventory.RpcRemoveTemporaryPickupBoost(boost.Id);
    }

    /// <summary>On the server, removes expired boosts.</summary>
    public void RemoveExpired()
    {
        for (var i = _temporary.Count - 1; i >= 0; i--)
        {
            if (_temporary[i].Expired(GameCore.Tick))
                Remove(_temporary[i]);
        }
    }

    /// <summary>On a client, adds a boost that the server has sent.</summary>
    public void Receive(TemporaryPickupBoost boost)
    {
        if (!boost.Expired(GameCore.Tick))
            _temporary.Add(boost);
    }

    /// <summary>On a client, removes a boost that the server has removed.</summary>
    public void Remove(int id)
    {
        var index = _temporary.FindIndex(boost => boost.Id == id);
        if (index >= 0)
            _temporary.RemoveAt(index);
    }

    private sealed class BoostCounter
    {
        public int Next { get; set; }
    }
}
