using System.Numerics;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Drops;

/// <remarks>
/// If a player could not take the item at first but can now, because a slot became free, the full waiting time starts at that moment.
/// </remarks>
public partial class DroppableController : ITriggerListener
{
    private const int MostExamined = 10;
    private const float SwapRadius = 6;
    private const float FreeRadius = 1.5f;

    private readonly CollisionData[] _collisions = new CollisionData[MostExamined];
    private readonly List<Collider> _notEligibleCollider = new(2);

    public void FixedUpdateLoop()
    {
        if (!IsServer || _didUnspawn || !_collisionTriggerController.HasAnyColliderInside())
        {
            GameCore.Rest(this);
            return;
        }

        var count = FindPlayers();
        if (count == 0)
            _notEligibleCollider.Clear();

        foreach (var (entryTick, collider) in SortByDistance(_collisions.AsSpan(0, count)))
        {
            if (collider.SceneObject.Tag != IgnoreLogicTag && Examine(collider, entryTick))
                return;
        }
    }

    /// <summary>Gives the item to a player at once, unless it still falls or the player has no use for it.</summary>
    public bool AddInstantlyToInventory(Collider playerCollider, GameInventoryController playerInventory, out SkillCategory skillCategory)
    {
        skillCategory = SkillCategory.None;
        if (Tick < _spawnTick + ToTicksFromSeconds(_fallTime) || !IsEligibleInventory(playerInventory))
            return false;

        var category = SkillProfile!.Category;
        if (!Collect(playerCollider, playerInventory))
            return false;

        skillCategory = category;
        return true;
    }

    /// <summary>
    /// True if the inventory has a free slot for the item, or a worse one to replace.
    /// On the server, also offers exchanges to a player who stands on the item.
    /// </summary>
    public bool IsEligibleInventory(GameInventoryController? inventory, bool isHere = true)
    {
        if (_didUnspawn || SkillProfile is not { } skill || !inventory.Exists() || inventory.CantCollectDroppables || !inventory.SupportsCategory(skill.Category))
            return false;

        return inventory.HasFreeSlotOfCategory(skill.Category)
            || (skill.SkillData.Get<bool>(NetworkDataType.OverrideInventory) && inventory.CheckRaritySlot(skill, isHere, NetId));
    }

    public void OnTriggerEnter(Collider other)
    {
    }

    public void OnTriggerExit(Collider other)
    {
        if (IsServer)
            EndOffers(other);
    }

    private int FindPlayers() => _collisionTriggerController.GetAllInsiderColliderNonAlloc(_collisions, GameplayHelper.PlayerMask);

    /// <summary>Puts the nearest player first, who gets the item if several have waited long enough. Physics reports them from west to east.</summary>
    private Span<CollisionData> SortByDistance(Span<CollisionData> players)
    {
        Span<float> distances = stackalloc float[players.Length];
        for (var i = 0; i < players.Length; i++)
            distances[i] = Vector3.DistanceSquared(players[i].CollisionCollider.Transform.Position, Transform.Position);

        distances.Sort(players);
        return players;
    }

    /// <summary>Lets a player take the item if they have waited long enough. Returns true if no other player can take it in this tick.</summary>
    private bool Examine(Collider collider, int entryTick)
    {
        var inventory = collider.GetComponent<GameInventoryController>();
        var wasListed = _notEligibleCollider.Contains(collider);
        if (!IsEligibleInventory(inventory))
        {
            if (!wasListed)
                _notEligibleCollider.Add(collider);

            return false;
        }

        if (wasListed)
        {
            _notEligibleCollider.Remove(collider);
            _collisionTriggerController.ResetCollider(collider);
            return false;
        }

        return entryTick + inventory!.GetDroppableTicksToCollect(SkillProfile, DropOrigin, DropOriginPlayerId) < Tick && Collect(collider, inventory);
    }

    private bool Collect(Collider collider, GameInventoryController inventory)
    {
        if (!inventory.AddSkill(SkillProfile!, out var returned))
            return false;

        if (returned == null)
        {
            Leave();
            return true;
        }

        _collisionTriggerController.ResetCollider(collider);
        SwapDroppableProfile(returned);
        return true;
    }

    private void SwapDroppableProfile(SkillProfile returned)
    {
        SetSkillProfile(returned, DropOrigin.Death, 0);
        var lastPosition = Transform.Position;
        var newPosition = GetNewDroppablePosition();

        // On a host, the call to the clients also runs here and moves the item.
        if (!GameCore.IsClient)
            Transform.Position = newPosition;

        _collisionTriggerController.ResetAllColliders();
        RpcOnDropSwap(newPosition, lastPosition);
    }

    private Vector3 GetNewDroppablePosition()
    {
        var occupied = GameplayHelper.CombineMask(GameplayHelper.DroppableMask, GameplayHelper.PlayerMask);
        return PhysicsHelper.GetRandomPointInPlane(Transform.Position, SwapRadius, occupied, FreeRadius, _random, GameplayHelper.ObstacleHitMask);
    }

    private void Leave()
    {
        _didUnspawn = true;
        foreach (var (_, collider) in _collisions.AsSpan(0, FindPlayers()))
            EndOffers(collider);

        Unspawn();
    }

    private void EndOffers(Collider collider)
    {
        if (SkillProfile is { } skill && collider.Exists() && collider.GetComponent<GameInventoryController>() is { } inventory)
            inventory.RemovePossibleExchange(skill.Category, NetId);
    }
}
