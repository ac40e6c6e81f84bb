using Engine.Network;
using Game.Match.Skills;

namespace Game.Match.Inventory;

public partial class GameInventoryController
{
    private readonly List<TemporaryPickupBoost> _temporaryPickupBoosters = [];

    [Field] private int _timeToCollectItemInMilliseconds = 5400;

    private int _ticksToCollectItem = 90;

    /// <summary>On a client, the last thing that the owner stood on.</summary>
    public SkillProfile? DroppableInGround { get; set; }

    /// <summary>How long the owner has to stand on something that lies in the arena until it has it.</summary>
    public int GetDroppableTicksToCollect(SkillProfile? skillProfile, DropOrigin dropOrigin, uint dropOriginNetId)
    {
        var isWeapon = skillProfile is { Category: not (SkillCategory.Consumable or SkillCategory.MedKit) };
        var wasDropped = dropOrigin != DropOrigin.Death || dropOriginNetId != 0;
        var ticks = skillProfile is { Rarity: SkillRarity.Unique } ? 2 * _ticksToCollectItem : _ticksToCollectItem;
        foreach (var boost in _pickUpBoostObservers)
        {
            ticks = isWeapon ? boost.BoostPickupWeaponSpeed(ticks) : boost.BoostPickupConsumableSpeed(ticks);
            if (wasDropped)
            {
                ticks = isWeapon
                    ? boost.BoostPickupDroppedWeaponSpeed(ticks, dropOrigin, dropOriginNetId)
                    : boost.BoostPickupDroppedConsumableSpeed(ticks, dropOrigin, dropOriginNetId);
            }
        }

        foreach (var boost in _temporaryPickupBoosters)
            ticks = isWeapon ? boost.ApplyWeaponBoost(ticks) : boost.ApplyConsumableBoost(ticks);

        return ticks;
    }

    /// <summary>On the server, lets the owner pick things up faster until a tick, or with -1 until the boost is removed.</summary>
    public TemporaryPickupBoost? AddTemporaryPickupBoost(float weaponBoost, float consumableBoost, int endTick)
    {
        if (!ServerOnly())
            return null;

        var boost = new TemporaryPickupBoost(Shared.Next++, weaponBoost, consumableBoost, endTick);
        _temporaryPickupBoosters.Add(boost);
        if (IsDedicatedServer)
            RpcAddTemporaryPickupBoost(boost.Id, weaponBoost, consumableBoost, endTick);

        return boost;
    }

    public void RemoveTemporaryPickupBoost(TemporaryPickupBoost boost)
    {
        if (ServerOnly() && _temporaryPickupBoosters.Remove(boost) && IsDedicatedServer)
            RpcRemoveTemporaryPickupBoost(boost.Id);
    }

    public void CheckExpiredPickupBoosts()
    {
        if (!ServerOnly())
            return;

        for (var i = _temporaryPickupBoosters.Count - 1; i >= 0; i--)
        {
            if (_temporaryPickupBoosters[i].Expired(Tick))
                RemoveTemporaryPickupBoost(_temporaryPickupBoosters[i]);
        }
    }

    [ClientCall] private partial void RpcAddTemporaryPickupBoost(int id, float weaponBoost, float consumableBoost, int endTick);

    [ClientCall] private partial void RpcRemoveTemporaryPickupBoost(int id);

    private void OnRpcAddTemporaryPickupBoost(int id, float weaponBoost, float consumableBoost, int endTick)
    {
        var boost = new TemporaryPickupBoost(id, weaponBoost, consumableBoost, endTick);
        if (!boost.Expired(Tick))
            _temporaryPickupBoosters.Add(boost);
    }

    private void OnRpcRemoveTemporaryPickupBoost(int id)
    {
        var index = _temporaryPickupBoosters.FindIndex(boost => boost.Id == id);
        if (index >= 0)
            _temporaryPickupBoosters.RemoveAt(index);
    }

    private sealed class BoostCounter
    {
        public int Next { get; set; }
    }
}
