using Engine.Network;
using Game.Match.Skills;

namespace Game.Match.Inventory;

public partial class GameInventoryController
{
    private readonly PickUpSpeed _pickUpSpeed = new();

    [Field] private int _timeToCollectItemInMilliseconds = 5400;

    /// <summary>On a client, the last thing that the owner stood on.</summary>
    public SkillProfile? DroppableInGround { get; set; }

    /// <summary>How long the owner has to stand on something that lies in the arena until it has it.</summary>
    public int GetDroppableTicksToCollect(SkillProfile? skillProfile, DropOrigin dropOrigin, uint dropOriginNetId) =>
        _pickUpSpeed.TicksFor(skillProfile, dropOrigin, dropOriginNetId);

    /// <summary>On the server, lets the owner pick things up faster until a tick, or with -1 until the boost is removed.</summary>
    public TemporaryPickupBoost? AddTemporaryPickupBoost(float weaponBoost, float consumableBoost, int endTick)
    {
        if (!ServerOnly())
            return null;

        var boost = _pickUpSpeed.Add(weaponBoost, consumableBoost, endTick);
        if (IsDedicatedServer)
            RpcAddTemporaryPickupBoost(boost.Id, weaponBoost, consumableBoost, endTick);

        return boost;
    }

    public void RemoveTemporaryPickupBoost(TemporaryPickupBoost boost)
    {
        if (ServerOnly() && _pickUpSpeed.Remove(boost) && IsDedicatedServer)
            RpcRemoveTemporaryPickupBoost(boost.Id);
    }

    public void CheckExpiredPickupBoosts()
    {
        if (!ServerOnly())
            return;

        while (_pickUpSpeed.FindExpired() is { } expired)
            RemoveTemporaryPickupBoost(expired);
    }

    [ClientCall] private partial void RpcAddTemporaryPickupBoost(int id, float weaponBoost, float consumableBoost, int endTick);

    [ClientCall] private partial void RpcRemoveTemporaryPickupBoost(int id);

    private void OnRpcAddTemporaryPickupBoost(int id, float weaponBoost, float consumableBoost, int endTick) =>
        _pickUpSpeed.Receive(new TemporaryPickupBoost(id, weaponBoost, consumableBoost, endTick));

    private void OnRpcRemoveTemporaryPickupBoost(int id) => _pickUpSpeed.Remove(id);
}
