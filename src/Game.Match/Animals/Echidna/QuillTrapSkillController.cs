using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Weapons;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Lets the echidna plant beds of quills, a few of which may lie in wait at a time.</summary>
public sealed partial class QuillTrapSkillController : GameNetworkBehaviour, IGameFixedUpdateObserver, IHealth
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial PhysicsWorld Physics { get; }

    private const string Special = "QuillTrapSpecial";
    private const float AboveGround = 0.2f;

    /// <summary>Between the middle of a bed and what it lies before, as a share of its depth.</summary>
    private const float HalfDepth = 0.55f;

    private const float StepInside = 0.01f;

    private readonly List<QuillTrapController> _traps = [];
    private MovementController _movement = null!;
    private GameInventoryController _inventory = null!;
    private CapsuleCollider? _body;
    private SkillProfile _skill = null!;
    private Vector3 _direction;
    private int? _plantsAtTick;

    /// <summary>How far away a bed lands: as far as it can, or before the first obstacle.</summary>
    /// <param name="playerRadius">So wide is the way that has to be free.</param>
    public static float FindDistance(Vector3 from, Vector3 direction, SkillProfile skill, float playerRadius)
    {
        var (range, half) = (skill.SkillData.Get<float>(NetworkDataType.Range), skill.SkillData.Get<float>(NetworkDataType.Height) * HalfDepth);
        if (direction == Vector3.Zero)
            return range;

        var aside = new Vector3(direction.Z, 0, -direction.X) * playerRadius;
        var nearest = float.PositiveInfinity;
        for (var side = -1; side <= 1; side++)
            nearest = MathF.Min(nearest, FindObstacle(from + side * aside + Vector3.UnitY * AboveGround, direction, range + half));

        return float.IsFinite(nearest) ? nearest - half : range;
    }

    /// <summary>On the server, lets the echidna begin; the bed is there once it has finished.</summary>
    public void Execute(SkillProfile skill, SpecialGameInput input)
    {
        if (!ServerOnly())
            return;

        (_skill, _direction) = (skill, input.MoveDir.ToVector3().ToDirection());
        _plantsAtTick = input.InputTick + input.InputDelay + ToTicks(skill.SkillData.Get<short>(NetworkDataType.Duration));
        _movement.LockMovement(LockOrigin.QuillTrapSpecial, SkillLocks.Endless, int.MaxValue);
        _inventory.LockInventory(LockOrigin.QuillTrapSpecial, SkillLocks.Endless, int.MaxValue);
        RpcStartSpecialClientSide(input.MoveDir);
    }

    public void FixedUpdateLoop()
    {
        if (!IsServer || Tick < (_plantsAtTick ?? int.MaxValue))
            return;

        Plant();
        Finish();
    }

    void IHealth.OnFall() => Finish();

    protected override void AwakeCallback()
    {
        _movement = GetComponent<MovementController>()!;
        _inventory = GetComponent<GameInventoryController>()!;
        _body = GetComponent<CapsuleCollider>();
    }

    /// <summary>What it has planted goes with it.</summary>
    protected override void OnDestroy()
    {
        foreach (var trap in _traps)
        {
            if (trap.Exists())
                trap.Unspawn();
        }

        _traps.Clear();
        base.OnDestroy();
    }

    /// <summary>What can be broken is not in the way of quills.</summary>
    private static float FindObstacle(Vector3 from, Vector3 direction, float range)
    {
        var passed = 0f;
        while (passed < range && Physics.Raycast(from + direction * passed, direction, out var hit, range - passed, GameplayHelper.ObstacleMask))
        {
            passed += hit.Distance;
            if (!hit.Collider.GetComponent<HealthController>().Exists())
                return passed;

            // From inside it a ray does not meet it again.
            passed += StepInside;
        }

        return float.PositiveInfinity;
    }

    [ClientCall] private partial void RpcStartSpecialClientSide(Vector2 shootDir);

    [ClientCall] private partial void RpcEndSpecialClientSide();

    private void OnRpcStartSpecialClientSide(Vector2 shootDir)
    {
        SceneObject.Face(shootDir.ToVector3());
        SceneObject.HoldAim();
        SceneObject.StartSpecial(new SpecialProperties(Special));
    }

    private void OnRpcEndSpecialClientSide()
    {
        SceneObject.ReleaseAim();
        SceneObject.StopSpecial(new SpecialProperties(Special));
    }

    private void Plant()
    {
        _traps.RemoveAll(static trap => !trap.Exists() || trap.State != QuillTrapState.Deployed);
        if (_traps.Count > 0 && _traps.Count >= _skill.SkillData.Get<byte>(NetworkDataType.MaximumConcurrentItems))
        {
            _traps[0].Unspawn();
            _traps.RemoveAt(0);
        }

        var distance = FindDistance(Transform.Position, _direction, _skill, _body.Exists() ? _body.Radius : 0);
        var trap = Core.SceneObjectFactory.Instantiate<QuillTrapController>();
        trap.Transform.SetPose(Transform.Position + _direction * distance, Rotation.Yaw(Rotation.YawOf(_direction)));
        trap.Setup(NetId, _skill);
        ServerSpawnController.SpawnObject(trap.SceneObject);
        _traps.Add(trap);
    }

    /// <summary>Also when it fell before it was ready.</summary>
    private void Finish()
    {
        if (!IsServer || _plantsAtTick == null)
            return;

        _plantsAtTick = null;
        _movement.UnlockMovement(LockOrigin.QuillTrapSpecial, 0);
        _inventory.UnlockInventory(LockOrigin.QuillTrapSpecial, 0);
        RpcEndSpecialClientSide();
    }
}
