using Engine.Network;
using Game.Match.Effects;
using Game.Match.Inventory;
using Game.Match.Simulation;

namespace Game.Match.Movement;

public sealed partial class MovementController
{
    /// <summary>Locks for as long as nobody unlocks.</summary>
    private const int Forever = -1;

    public event Action<LockSkill, LockOrigin>? OnMovementLock;

    public event Action<LockOrigin>? OnMovementUnlock;

    public bool IsLocked => _lockData.IsLocked;

    public bool IsLockedOriginOnTick(LockOrigin origin, int tick) => _lockData.IsLockedOriginOnTick(origin, tick);

    public bool IsLockedBesidesOrigin(LockOrigin origin) => _lockData.IsLockedBesidesOrigin(origin);

    public bool IsLockedStunOnTick(int tick)
    {
        foreach (var origin in LockOriginExtension.GetStunLocks())
        {
            if (_lockData.IsLockedOriginOnTick(origin, tick))
                return true;
        }

        return false;
    }

    /// <summary>On the server, keeps the character from moving by itself; the lock begins when all sides know of it.</summary>
    /// <param name="origin">What locks.</param>
    /// <param name="ticksToLock">For how long; -1 until it is unlocked.</param>
    /// <param name="tickAction">The tick of the action that asks for it.</param>
    public void LockMovement(LockOrigin origin, int ticksToLock, int tickAction)
    {
        if (!IsServer)
            return;

        var start = Tick + GameConstants.InputDelay;
        var end = ticksToLock == Forever
            ? int.MaxValue
            : Math.Max(start + Math.Max(ticksToLock, 1), _lockData.GetEndTick(origin));
        _lockData.AddLock(origin, start, end, tickAction);
        if (origin == LockOrigin.Stun)
            RpcStunEffect(end - start);

        OnMovementLock?.Invoke(LockSkill.Movement, origin);
    }

    public void UnlockMovement(LockOrigin origin, int tickAction)
    {
        if (!IsServer)
            return;

        _lockData.RemoveLock(origin, tickAction);
        OnMovementUnlock?.Invoke(origin);
    }

    public void RemoveAllMovementLocks()
    {
        if (ServerOnly())
            _lockData.RemoveAllLocks();
    }

    [ClientCall] public partial void RpcStunEffect(int durationInTicks);

    private void OnRpcStunEffect(int durationInTicks)
    {
        foreach (var shown in GetComponents<IEffect>())
            shown.StartEffect(EffectType.Stun, durationInTicks / (float)GameConstants.TicksPerSecond);
    }
}
