using System.Numerics;
using Engine.Network;
using Game.Match.Health;
using Game.Match.Simulation;

namespace Game.Match.Movement;

/// <remarks>
/// A force is a velocity for each of 60 frames a second that fades by the same share from frame to frame; a tick takes
/// the sum of three frames. It travels a sixth of its length.
/// </remarks>
public sealed partial class MovementController
{
    private const float Drag = 0.1f;

    /// <summary>What a frame leaves of the velocity.</summary>
    private const float Retained = 1 - Drag;

    private const float ForceFramesPerSecond = 60;
    private const float FrameSeconds = 0.01662f;
    private const int FramesPerTick = 3;

    /// <summary>The square of the shortest piece that a force goes on with.</summary>
    private const float SmallestPiece = 0.0001f;

    public bool IsKnockBackLocked => _ignoreKnockBack || KnockBackLocks > 0 || Tick < LockKnockBackUntilTick;

    /// <summary>The force that travels about a distance.</summary>
    public static float GetNecessaryForce(float distance) => Drag * distance / FrameSeconds;

    /// <summary>Pushes the character from a tick on.</summary>
    public void AddForce(Vector3 force, int inputTick, MovementForceType forceType)
    {
        if (forceType == MovementForceType.KnockBack)
        {
            if (IsKnockBackLocked)
                return;

            force = Amplify(force);
        }

        var ignoresLock = forceType is MovementForceType.KnockBack or MovementForceType.SelfKnockback or MovementForceType.AnimationMove;
        BreakForceInSmallInputs(new Vector2(force.X, force.Z) / ForceFramesPerSecond, Math.Max(inputTick, EarliestTick), inputTick, ignoresLock);
        foreach (var observer in _observers)
            observer.OnForceAdded(forceType);
    }

    /// <summary>On the server, pushes the character in the tick after this one, on all sides.</summary>
    public void AddSyncForce(Vector3 force, int tick, MovementForceType forceType)
    {
        if (!ServerOnly())
            return;

        AddForce(force, tick + 1, forceType);
        if (!IsClient)
            RpcAddForce(force, tick + 1, forceType);
    }

    [ClientCall(Channel = 1)] public partial void RpcAddForce(Vector3 force, int tick, MovementForceType forceType);

    private void OnRpcAddForce(Vector3 force, int tick, MovementForceType forceType) => AddForce(force, Math.Max(Tick, tick), forceType);

    /// <summary>Puts a whole force into one tick.</summary>
    public void AddUniqueForce(Vector2 force, int currentTick, int inputTick, bool ignoreLock)
    {
        var tick = _gamePhysics.GetNextPhysicSimulation(currentTick);
        if (IsSimulated)
            (ignoreLock ? _forceIgnoreLock : _forces)[Register(tick, inputTick)] += force;
        else if (ignoreLock)
            PredictForce(force, tick);
    }

    /// <summary>Spreads a force over ticks until it has faded.</summary>
    public void BreakForceInSmallInputs(Vector2 force, int currentTick, int inputTick, bool ignoreLock)
    {
        for (var i = 0; ; i++)
        {
            var weight = SumOfFrames((i + 1) * FramesPerTick) - SumOfFrames(i * FramesPerTick);
            var piece = force * weight;
            AddUniqueForce(piece, currentTick + i, inputTick + i, ignoreLock);
            if (!(piece.LengthSquared() >= SmallestPiece))
                return;
        }
    }

    public void OnReceiveHit(HitData hit)
    {
        if (!IsServer || (_attackReceiverController.Exists() && _attackReceiverController.AlreadyReceivedAttack(hit.HitId)))
            return;

        AddSyncForce(hit.Direction * hit.KnockBackForce, Tick, MovementForceType.KnockBack);
    }

    public void AddKnockBackLock() => KnockBackLocks++;

    public void RemoveKnockBackLock() => KnockBackLocks = Math.Max(0, KnockBackLocks - 1);

    public void LockKnockBackByTicks(int ticks) => LockKnockBackUntilTick = Math.Max(LockKnockBackUntilTick, Tick + ticks);

    /// <summary>On the server, makes the character immune to knock-backs on all sides, or ends that.</summary>
    public void SetIgnoreKnockBack(bool ignoreKnockBack)
    {
        if (!ServerOnly())
            return;

        _ignoreKnockBack = ignoreKnockBack;
        if (!IsClient)
            RpcSetIgnoreKnockBack(ignoreKnockBack);
    }

    [ClientCall] public partial void RpcSetIgnoreKnockBack(bool ignoreKnockBack);

    private void OnRpcSetIgnoreKnockBack(bool ignoreKnockBack) => _ignoreKnockBack = ignoreKnockBack;

    /// <summary>What a force of 1 covers in its first frames.</summary>
    private static float SumOfFrames(int count) => (MathF.Pow(Retained, count) - 1) / (Retained - 1);

    private Vector3 Amplify(Vector3 force)
    {
        var length = force.Length();
        return length > ShortestDirection ? force / length * (length + SumOfAmplifiers()) : Vector3.Zero;
    }

    private float SumOfAmplifiers()
    {
        try
        {
            return GetComponents<IKnockbackAmplifier>().Sum(static part => part.KnockbackAmplifier);
        }
        catch (Exception exception)
        {
            GameCore.Report(exception);
            Log.Error("Could not check for KnockbackAmplifiers");
            return 0;
        }
    }

    private void PredictForce(Vector2 force, int tick)
    {
        foreach (var observer in _observers)
            observer.AddPredictedForce(force, tick);
    }
}
