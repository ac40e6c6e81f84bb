using System.Numerics;
using Engine.Physics;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

/// <summary>Moves the player smoothly to a walkable position, for example in a leap. An obstacle ends the way early.</summary>
/// <remarks>The server moves the player and tells the clients. The player's own client moves them as well.</remarks>
public sealed partial class TweenMoveNode : AbilityNodeBase
{
    private const float SearchRadius = 100;

    /// <summary>Radius of players without a capsule collider, in world units.</summary>
    private const float UsualRadius = 0.75f;

    private int _waitTicks;
    private int? _layerBefore;
    private Rigidbody? _madeKinematic;
    private Collider? _madeTrigger;

    [Dependency] private partial PhysicsWorld Physics { get; }

    [Field(Alias = "seconds")] public InputDataPort<float> SecondsData { get; set; } = new();

    /// <summary>Way from the player's position, in world units.</summary>
    [Field] public InputDataPort<Vector3> Direction { get; set; } = new();

    /// <summary>Layers that end the way early.</summary>
    [Field] public InputDataPort<LayerMask> CollisionLayer { get; set; } = new();

    [Field(Alias = "triggers")] public TriggerQuery QueryTriggerInteraction { get; set; }

    /// <summary>Whether, during the move, the player collides with nothing and forces have no effect.</summary>
    [Field] public bool KinematicMove { get; set; }

    [Field] public bool KeepIsTriggerAfterMove { get; set; }

    /// <summary>Whether shots and other abilities do not hit the player during the move.</summary>
    [Field] public bool IgnoreRaycast { get; set; }

    [Field] public bool ForceValidNavmeshPosition { get; set; } = true;

    [Field] public Ease Ease { get; set; } = Ease.Linear;

    /// <summary>On the server, position of the player after the move.</summary>
    [Field] public OutputDataPort<Vector3> FinalPosition { get; set; } = OutputDataPort<Vector3>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var seconds = abilityInstance.GetData(SecondsData);
        _waitTicks = GraphTime.ToTicks(seconds);
        var way = abilityInstance.GetData(Direction);
        if (IgnoreRaycast)
        {
            _layerBefore = abilitySystem.SceneObject.Layer;
            abilitySystem.SceneObject.Layer = Runtime.Current.Get<LayerNames>().Find("Ignore Raycast");
        }

        // Also on clients, whose own player would be pushed along otherwise.
        if (KinematicMove)
            LetGo(abilitySystem);

        if (!abilitySystem.IsServer)
            return;

        var end = FindEnd(abilitySystem, way, abilityInstance.GetData(CollisionLayer).Bits);

        // Turning the player lets all clients see the direction, and later steps use it.
        if (end != abilitySystem.Transform.Position)
            abilitySystem.Transform.LookAt(end);

        abilitySystem.MoveTo(end, seconds, Ease);
        abilitySystem.RpcMoveOnClient(end, seconds, abilityInstance.Tick, Ease);
    }

    /// <summary>A leap that the player cancels still finishes. Any other cancel stops it at once.</summary>
    public override void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance)
    {
        _waitTicks--;
        if (!abilityInstance.ShouldCancel() || abilityInstance.WasCancelledByInput())
            return;

        _waitTicks = 0;
        if (!abilitySystem.IsServer)
            return;

        abilitySystem.StopMoving();
        abilitySystem.RpcCancelMovement(abilitySystem.Transform.Position);
    }

    public override bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => _waitTicks < 1;

    public override void OnExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        OnBreak(abilitySystem, abilityInstance);
        if (abilitySystem.IsServer)
            abilityInstance.SetData(FinalPosition, abilitySystem.Transform.Position);
    }

    /// <summary>Reverts only this node's own changes: a player who was knocked down meanwhile stays passable.</summary>
    public override void OnBreak(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (_layerBefore is { } layer)
            abilitySystem.SceneObject.Layer = layer;

        if (_madeKinematic.Exists())
            _madeKinematic.IsKinematic = false;

        var isDown = abilitySystem.HealthController is var health && health.Exists() && health.IsDead();
        if (_madeTrigger.Exists() && !KeepIsTriggerAfterMove && !isDown)
            _madeTrigger.IsTrigger = false;

        (_layerBefore, _madeKinematic, _madeTrigger) = (null, null, null);
    }

    private void LetGo(AbilitySystem abilitySystem)
    {
        if (abilitySystem.GetComponent<Rigidbody>() is { IsKinematic: false } body)
        {
            body.IsKinematic = true;
            _madeKinematic = body;
        }

        if (abilitySystem.GetComponent<Collider>() is { IsTrigger: false } collider)
        {
            collider.IsTrigger = true;
            _madeTrigger = collider;
        }
    }

    private Vector3 FindEnd(AbilitySystem abilitySystem, Vector3 way, int obstacles)
    {
        var start = abilitySystem.Transform.Position;
        var direction = way.ToDirection();
        var end = start + way;
        if (direction != Vector3.Zero && Physics.Raycast(start, direction, out var hit, way.Length(), obstacles, QueryTriggerInteraction))
            end = hit.Point - direction * (abilitySystem.GetComponent<Collider>() is CapsuleCollider capsule ? capsule.Radius : UsualRadius);

        return ForceValidNavmeshPosition && !PhysicsHelper.IsPointInNavMesh(end) && PhysicsHelper.GetRandomPointInNavMesh(end, out var valid, SearchRadius)
            ? valid
            : end;
    }
}
