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

/// <summary>Places the echidna's traps and limits how many of them exist at a time.</summary>
public sealed partial class QuillTrapSkillController : GameNetworkBehaviour, IGameFixedUpdateObserver, IHealth, IUnspawnObserver
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial PhysicsWorld Physics { get; }

    private const string Special = "QuillTrapSpecial";
    private const float AboveGround = 0.2f;

    /// <summary>Distance between the centre of a trap and an obstacle behind it, as a share of the trap's depth.</summary>
    private const float HalfDepth = 0.55f;

    private const float StepInside = 0.01f;

    private readonly List<QuillTrapController> _traps = [];
    private MovementController _movement = null!;
    private GameInventoryController _inventory = null!;
    private CapsuleCollider? _body;
    private SkillProfile _skill = null!;
    private Vector3 _direction;
    private int? _plantsAtTick;

    /// <summary>Returns the distance at which a trap lands: its full range, or just before the first obstacle.</summary>
    /// <param name="playerRadius">Half the width of the path that has to be free, in world units.</param>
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

    /// <summary>On the server, starts the special. The trap appears when it is finished.</summary>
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

    /// <summary>Removes the echidna's traps together with the echidna.</summary>
    void IUnspawnObserver.OnUnspawn()
    {
        foreach (var trap in _traps)
        {
            if (IsOwn(trap))
                trap.Unspawn();
        }

        _traps.Clear();
    }

    protected override void AwakeCallback()
    {
        _movement = GetComponent<MovementController>()!;
        _inventory = GetComponent<GameInventoryController>()!;
        _body = GetComponent<CapsuleCollider>();
    }

    /// <summary>Returns the distance to the first obstacle. Obstacles that can be destroyed do not count.</summary>
    private static float FindObstacle(Vector3 from, Vector3 direction, float range)
    {
        var passed = 0f;
        while (passed < range && Physics.Raycast(from + direction * passed, direction, out var hit, range - passed, GameplayHelper.ObstacleMask))
        {
            passed += hit.Distance;
            if (!hit.Collider.GetComponent<HealthController>().Exists())
                return passed;

            // A ray that starts inside a collider does not hit it again.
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

    /// <summary>Whether the trap still exists. The object of an old one may be another echidna's trap by now.</summary>
    private bool IsOwn(QuillTrapController trap) => trap.Exists() && trap.GetOwnerId() == NetId;

    private void Plant()
    {
        _traps.RemoveAll(trap => !IsOwn(trap) || trap.State != QuillTrapState.Deployed);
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

    /// <summary>Releases the echidna's controls, also if it was knocked down before the trap was placed.</summary>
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
