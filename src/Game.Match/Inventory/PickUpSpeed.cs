using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>How long a player has to stand on something until it has it, by what makes it quicker for good or for a while.</summary>
[Reusable]
internal sealed partial class PickUpSpeed(GameInventoryController inventory)
{
    [Dependency] private partial BoostCounter Shared { get; }

    private readonly List<TemporaryPickupBoost> _temporary = [];
    private IPickupBoost[] _lasting = [];

    /// <summary>The time without any boost.</summary>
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

    /// <summary>On the server, lets the owner pick things up faster until a tick, or with -1 until the boost is removed.</summary>
    public TemporaryPickupBoost Add(float weaponBoost, float consumableBoost, int endTick)
    {
        var boost = new TemporaryPickupBoost(Shared.Next++, weaponBoost, consumableBoost, endTick);
        _temporary.Add(boost);
        if (GameInventoryController.IsDedicatedServer)
            inventory.RpcAddTemporaryPickupBoost(boost.Id, weaponBoost, consumableBoost, endTick);

        return boost;
    }

    /// <summary>On the server, ends a boost.</summary>
    public void Remove(TemporaryPickupBoost boost)
    {
        if (_temporary.Remove(boost) && GameInventoryController.IsDedicatedServer)
            inventory.RpcRemoveTemporaryPickupBoost(boost.Id);
    }

    /// <summary>On the server, ends the boosts whose time is over, the newest first.</summary>
    public void RemoveExpired()
    {
        for (var i = _temporary.Count - 1; i >= 0; i--)
        {
            if (_temporary[i].Expired(GameCore.Tick))
                Remove(_temporary[i]);
        }
    }

    /// <summary>On a client, takes over a boost of the server's.</summary>
    public void Receive(TemporaryPickupBoost boost)
    {
        if (!boost.Expired(GameCore.Tick))
            _temporary.Add(boost);
    }

    /// <summary>On a client, ends a boost that the server has ended.</summary>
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
