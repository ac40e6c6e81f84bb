/*
 * Looks in each fixed update for pickable things around the wearer, then advances the progress of
 * each from the tick in which it was first found. At full progress the server sets the shield,
 * hands over or drops the skill and unspawns the thing; the local player's side only shows the
 * progress. The list _inReach carries the state between ticks, and a change between empty and
 * filled starts or stops the effect on clients. AwakeCallback must run first, because the loop
 * uses the inventory and health that it stores.
 */
using Engine.Physics;
using Game.Match.Drops;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Objects;

namespace Game.Match.Items;

/// <summary>Lets its wearer take apart others' barrels and boxes by standing beside them, and get the object and a shield.</summary>
[ItemAttr(Time, Shield)]
public sealed partial class ItemToolsKitController : BaseItemController, IGameFixedUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const string Time = "pickup_time";
    private const string Shield = "pickup_shield";
    private const float Reach = 2;

    /// <summary>
    /// Reused in each search, so at most 20 colliders count per tick, including those that are not
    /// pickable.
    /// </summary>
    private readonly Collider[] _found = new Collider[20];
    /// <summary>
    /// Since is the tick in which the thing was added. A thing that drops out loses its entry, so
    /// its progress starts again from zero when it returns.
    /// </summary>
    private readonly List<(Collider Thing, int Since)> _inReach = [];
    private GameInventoryController _inventory = null!;
    private HealthController _health = null!;

    /// <summary>Whether the wearer takes something apart in this tick.</summary>
    public bool IsPickingUp => _inReach.Count > 0;

    private bool IsFull => !_inventory.HasFreeSlotOfCategory(SkillCategory.Consumable);

    private int PickupTicks
    {
        get
        {
            // The attribute counts in whole seconds.
            var usual = (int)Get(Time) * GameConstants.TicksPerSecond;
            var ticks = GetComponent<ItemBeginMatchBonusController>()?.BoostPickupConsumableSpeed(usual) ?? usual;
            var latency = GetComponent<PlayerLatencyController>()?.TicksLatency ?? 0;
            // Latency counts as 1 to 4 ticks, even when it is unknown. At least 1 tick must
            // remain, because TakeApart divides by this value.
            return Math.Max(1, ticks + Math.Clamp((int)latency, 1, 4) - GameConstants.InterpolationTicks);
        }
    }

    public void FixedUpdateLoop()
    {
        var wasPickingUp = IsPickingUp;
        Look();
        // Runs backwards because TakeApart removes a finished entry at its own index.
        for (var i = _inReach.Count - 1; i >= 0; i--)
            TakeApart(i);

        if (!IsClient || IsPickingUp == wasPickingUp)
            return;

        if (IsPickingUp)
            SceneObject.StartEffect(EffectType.ToolsKit);
        else
            SceneObject.StopEffect(EffectType.ToolsKit);
    }

    protected override void AwakeCallback()
    {
        _inventory = GetComponent<GameInventoryController>()!;
        _health = GetComponent<HealthController>()!;
    }

    private void Look()
    {
        // A wearer who cannot work gets an empty span, so the loop below drops all entries and
        // their progress is lost.
        var found = _found.AsSpan(0, CanWork() ? Physics.OverlapSphere(Transform.Position, Reach, _found, GameplayHelper.ObstacleHitMask) : 0);
        for (var i = _inReach.Count - 1; i >= 0; i--)
        {
            if (found.Contains(_inReach[i].Thing) && IsPickable(_inReach[i].Thing))
                continue;

            // The display must stop before the entry goes, since nothing refers to the thing
            // afterwards.
            Show(_inReach[i].Thing, -1);
            _inReach.RemoveAt(i);
        }

        foreach (var thing in found)
        {
            if (!IsKnown(thing) && IsPickable(thing))
                _inReach.Add((thing, Tick));
        }

        found.Clear();
    }

    private bool IsKnown(Collider thing)
    {
        foreach (var (known, _) in _inReach)
        {
            if (known == thing)
                return true;
        }

        return false;
    }

    private bool CanWork() => !_health.IsDead() && GetComponent<PlayerStatusController>() is not { Status: PlayerStatus.Flying or PlayerStatus.UnderWater };

    /// <summary>
    /// Checked again in each tick, so a thing also drops out when it is destroyed or its owner
    /// becomes a teammate.
    /// </summary>
    private bool IsPickable(Collider thing) =>
        thing.Exists()
        && thing.GetComponent<IPickup>() is { IsDestroy: false } pickup
        && pickup.OwnerNetworkId != NetId
        && !Core.RefereeHolder.IsSameTeam(pickup.OwnerNetworkId, NetId, strongOnly: false);

    private void TakeApart(int index)
    {
        var (thing, since) = _inReach[index];
        // The pickup time is read anew in each tick, so a change in latency or boost also moves
        // progress already made. With 40 ticks needed, 10 ticks since the start give 0.25.
        var progress = (Tick - since) / (float)PickupTicks;
        Show(thing, MathF.Min(progress, 1));
        // Without the server role the entry stays at full progress until Look no longer finds the
        // thing pickable.
        if (!IsServer || progress < 1)
            return;

        _health.SetShield((int)Get(Shield), ChangeHealthOrigin.ShieldToolsKit, infinite: false, skipSound: false, overrideAmount: true);
        // The skill lands on the ground where the thing stood when no consumable slot is free or
        // the inventory does not accept it.
        if (thing.GetComponent<IPickup>()!.PickupSkillProfile is { } skill && (IsFull || !_inventory.AddSkill(skill, out _)))
            DroppableSpawner.Drop(skill, thing.Transform.Position, DropOrigin.Death);

        _inReach.RemoveAt(index);
        thing.GetComponent<GameNetworkBehaviour>()!.Unspawn();
    }

    /// <param name="progress">The progress from 0 to 1; below 0 when it is over.</param>
    private void Show(Collider thing, float progress)
    {
        if (!IsLocalPlayer || !thing.Exists() || thing.GetComponent<IPickupRenderer>() is not { } shown)
            return;

        if (progress < 0)
            shown.OnStopPickup();
        else
            shown.OnStartPickup(IsFull, progress);
    }
}
