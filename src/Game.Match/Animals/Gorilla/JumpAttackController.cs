/*
 * Runs a leap on a tick counter that starts at Setup, which has to follow directly after the
 * component is added. Until the counter reaches TicksDuration, the server and the leaping player's
 * own client push the player forward each tick; then they strike around the landing place. Other
 * clients push and strike nothing, and only announce the end and trigger interactables nearby.
 * Landing and interruption both finish in ClearAttack, while the landing hint reads the target
 * position and progress in between.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>One leap of the gorilla with its attack on landing. The component removes itself afterwards.</summary>
/// <remarks>Server and clients each simulate the leap.</remarks>
public sealed partial class JumpAttackController : GameBehaviour, IGameFixedUpdateObserver, IInterruptible
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    public const string Special = "JumpAttack";

    /// <summary>
    /// Normalizing a zero vector gives NaN, so a shorter aim counts as no direction: the player
    /// leaps on the spot and still strikes after the full duration.
    /// </summary>
    private const float ShortestDirection = 1e-5f;

    private readonly List<RaycastHit> _obstacles = [];
    private JumpAttackProperties _attack;
    private SpecialGameInput _input;
    private SkillProfile _skill = null!;
    private PlayerController _player = null!;
    private PlayerLatencyController? _latency;
    private HitController _hits = null!;
    private MovementController _movement = null!;
    /// <summary>
    /// Ticks since Setup. The push, the landing, the target position and the progress all depend on
    /// it.
    /// </summary>
    private int _executionTick;

    public float AttackRadius => _attack.Radius;

    private Vector3 Direction => _attack.Direction.Length() > ShortestDirection ? Vector2.Normalize(_attack.Direction).ToVector3() : Vector3.Zero;

    private static int Struck => GameplayHelper.PlayerDamageMask | GameplayHelper.ObstacleHitMask;

    public void Setup(JumpAttackProperties attackProperties, SpecialGameInputSystem activeInput)
    {
        (_attack, _input, _executionTick) = (attackProperties, activeInput.Special, 0);
        _player = GetComponent<PlayerController>()!;
        _latency = GetComponent<PlayerLatencyController>();
        _movement = GetComponent<MovementController>()!;
        _hits = GetComponent<HitController>() is { } hits ? hits : SceneObject.AddComponent<HitController>();
        var inventory = GetComponent<GameInventoryController>()!;
        // Lasts exactly as long as the leap, so a change to the leap's length has to reach this
        // call too.
        inventory.SetInventoryToBufferMode(attackProperties.TicksDuration);
        _skill = inventory.GetSkillInSlot(InventorySlotType.Special)!;
    }

    [ExecutionDependency(typeof(MovementController))]
    public void FixedUpdateLoop()
    {
        // With a TicksDuration of 15, the counter values 0 to 14 push and the value 15 lands.
        var hasLanded = _executionTick >= _attack.TicksDuration;
        if (!_player.IsServer && !_player.IsLocalPlayer)
        {
            if (hasLanded)
            {
                TellOfEnd();
                ArenaInteractableController.TriggerAround(Transform.Position, _attack.Radius);
            }
        }
        else if (hasLanded)
        {
            Strike();
        }
        else if (_movement.Exists())
        {
            // Counts from the tick of the input and not from the current one, so that server and
            // client push in the same ticks: input tick 200 gives 201, 202 and so on. The speed
            // per second is divided into a step per tick.
            var tick = _input.InputTick + _executionTick + 1;
            _movement.AddUniqueForce(Direction.ToVector2() * _attack.Speed / GameConstants.TicksPerSecond, tick, tick, ignoreLock: false);
        }

        if (hasLanded)
            ClearAttack();

        _executionTick++;
    }

    /// <summary>Returns the landing position, which is before the first obstacle.</summary>
    public Vector3 GetTargetPosition()
    {
        var from = Transform.Position;
        // Only the ticks that are left count, because the start is the current position. At speed
        // 10 and 30 ticks per second, a leap of 15 ticks reaches 5 units ahead at first and 3
        // units after 6 ticks.
        var end = from + Direction * (_attack.Speed / GameConstants.TicksPerSecond * (_attack.TicksDuration - _executionTick));
        _obstacles.Clear();
        Physics.RaycastAll(from, end - from, _obstacles, Vector3.Distance(from, end), PhysicsHelper.GetCollisionMaskFromLayer(SceneObject.Layer), TriggerQuery.Ignore);
        foreach (var obstacle in _obstacles)
        {
            var nearest = obstacle.Collider.ClosestPoint(from);
            // The end moves closer with each nearer obstacle, so the order of the hits doesn't
            // matter. The player's own collider is left out, as it would end the leap where it
            // starts.
            if (obstacle.Collider.SceneObject != SceneObject && Vector3.DistanceSquared(nearest, from) < Vector3.DistanceSquared(end, from))
                end = nearest;
        }

        return end;
    }

    /// <summary>Progress of the leap from 0 to 1.</summary>
    public float GetAttackTimeRate() => _attack.TicksDuration > 0 ? _executionTick / (float)_attack.TicksDuration : 1;

    /// <summary>
    /// Ends the leap without a strike.
    /// </summary>
    void IInterruptible.Interrupt() => ClearAttack();

    /// <summary>The check is needed because several ticks may run before the component is destroyed.</summary>
    private void ClearAttack()
    {
        if (!Enabled)
            return;

        // Set before the rest, so that a second call returns early and StopSpecial is sent once.
        Enabled = false;
        SceneObject.StopSpecial(new SpecialProperties(Special));
        this.Destroy();
    }

    private void Strike()
    {
        // Observers hear of the start only here, at the landing and before the hits are searched.
        // AttractOnSkillPrimalInstinct therefore pulls enemies towards the landing place and not
        // the take-off.
        foreach (var observer in SceneObject.Each<IActiveSkillProgress>())
            observer.SkillStarted(SceneObject, _skill, _input);

        _hits.SetCollisionMask(Struck);
        // Looks for hits in the past, where the attacker saw the others: tick 100 with 3 ticks of
        // interpolation checks tick 97. Without a latency component it is the current tick.
        var tick = Tick - (_latency.Exists() ? _latency.LerpTicks : 0);
        var count = _hits.CheckHitColliders(_attack.Radius, _attack.PlayerNetId, tick, 0, reduceHitRadiusOnObstacle: false);
        // Only the first count entries belong to this check.
        foreach (var hit in _hits.HittingInfo.AsSpan(0, count))
        {
            if (hit.HitCollider.SceneObject == SceneObject)
                continue;

            HitDelivery.Deliver(hit.HitCollider.SceneObject, new HitData(
                _attack.PlayerNetId, -1, _attack.Damage, _attack.Knockback, hit.HitDir, hit.HitPoint, 0, SkillCategory.Special, SkillSubCategory.JumpAttack, IsCritical: false, StatusShootArray: null));
        }
    }

    private void TellOfEnd()
    {
        foreach (var observer in SceneObject.Each<IActiveSkillProgress>())
            observer.SkillEnd(SceneObject, _skill, "");
    }
}
