using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Lets the beaver drop logs, or raise a log that already lies there.</summary>
public sealed partial class CrateDropController : GameNetworkBehaviour, IActiveSkill
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const int MaxLogs = 4;
    private const float ShortestDirection = 1e-5f;

    /// <summary>Distance at which a log lands, in world units.</summary>
    [Field] public float Distance { get; private set; } = 2;

    /// <summary>Distance between the centre of a log and an obstacle behind it, in world units.</summary>
    [Field] private float _halfSizeZ = 0.495f;

    /// <summary>The logs that count towards the maximum, the oldest first.</summary>
    private readonly List<LogBarrierController> _spawnedLogs = new(MaxLogs + 1);
    private ICrateDropObserver[] _observers = [];

    public void ServerExecute(SkillProfile skill, SpecialGameInputSystem activeInput)
    {
        if (!ServerOnly())
            return;

        var aim = activeInput.Special.MoveDir.ToVector3();
        ServerExecuteSpawn(aim.Length() > ShortestDirection ? Vector3.Normalize(aim) : Vector3.Zero);
    }

    public void ClientExecute(SkillProfile skill, SpecialGameInputSystem activeInput) => SceneObject.StartSpecial(new SpecialProperties("Complete"));

    /// <summary>Finds the position at which a log would land. Runs on the server and on clients.</summary>
    /// <returns>The log that would be raised instead; null if a new one would land.</returns>
    public LogBarrierController? ValidateLogPosition(Vector3 aimDirection, out Vector3 direction, out Vector3 position)
    {
        direction = aimDirection;
        position = Transform.Position + aimDirection * Distance;
        if (!Physics.Raycast(Transform.Position, aimDirection, out var hit, Distance, LogBarrierController.LogsMask))
            return null;

        if (hit.Collider.GetComponent<LogBarrierController>() is { } log && log.CanTargetSetAsWall(NetId))
        {
            (direction, position) = (log.Transform.Forward, log.Transform.Position);
            return log;
        }

        position = Transform.Position + aimDirection * (hit.Distance - _halfSizeZ);
        return null;
    }

    protected override void AwakeCallback() => _observers = GetComponents<ICrateDropObserver>();

    private void ServerExecuteSpawn(Vector3 aimDirection)
    {
        var log = ValidateLogPosition(aimDirection, out var direction, out var position);
        if (log.Exists())
        {
            log.SetAsWall();
            foreach (var observer in _observers)
                observer.UpgradeLog(log);
        }
        else
        {
            log = SpawnLog(position, direction);
        }

        Count(log);
        foreach (var observer in _observers)
            observer.SpawnedLog(log);
    }

    private LogBarrierController SpawnLog(Vector3 position, Vector3 direction)
    {
        var log = Core.SceneObjectFactory.Instantiate<LogBarrierController>(position, Rotation.Yaw(Rotation.YawOf(direction)));
        log.Setup(direction, NetId);
        ServerSpawnController.SpawnObject(log.SceneObject);
        return log;
    }

    /// <summary>
    /// Adds a log to the list. If there are too many, the oldest one breaks if it
    /// is a barrier, or becomes a barrier and leaves the list if it is a wall.
    /// </summary>
    private void Count(LogBarrierController log)
    {
        _spawnedLogs.RemoveAll(static counted => !counted.Exists() || counted.IsBroken);
        if (_spawnedLogs.Count + 1 > MaxLogs)
        {
            var oldest = _spawnedLogs[0];
            if (oldest.IsWall)
                oldest.SetAsBarrier();
            else
                oldest.Break(SceneObject);

            _spawnedLogs.RemoveAt(0);
        }

        _spawnedLogs.Add(log);
    }
}

/// <summary>Component that is notified on the server of its beaver's logs.</summary>
public interface ICrateDropObserver
{
    void SpawnedLog(LogBarrierController log);

    void UpgradeLog(LogBarrierController log);
}
