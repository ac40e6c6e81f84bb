using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Movement;

/// <summary>Spreads a force on a character over several ticks, in which it fades.</summary>
/// <remarks>
/// A force is a velocity that fades by the same share in each of 60 frames a second. A tick covers three frames. In total, the
/// character moves by a sixth of the force's length.
/// </remarks>
internal sealed class MovementForces(MovementController character, MovementTimeline timeline, GamePhysics physics)
{
    private const float Drag = 0.1f;

    /// <summary>The share of the velocity that remains after a frame.</summary>
    private const float RetainedPerFrame = 1 - Drag;

    private const float ForceFramesPerSecond = 60;
    private const float FrameSeconds = 0.01662f;
    private const int FramesPerTick = 3;

    /// <summary>The square of the shortest movement in a tick. A force ends when it falls below.</summary>
    private const float ShortestStepSquared = 0.0001f;

    /// <summary>The force that moves a character by about a distance.</summary>
    public static float GetNecessaryForce(float distance) => Drag * distance / FrameSeconds;

    /// <summary>The distance by which a force moves a character.</summary>
    public static float GetDistance(float force) => force * FrameSeconds / Drag;

    public void Add(Vector3 force, int inputTick, MovementForceType forceType)
    {
        var ignoresLock = forceType is MovementForceType.KnockBack or MovementForceType.SelfKnockback or MovementForceType.AnimationMove;
        BreakForceInSmallInputs(new Vector2(force.X, force.Z) / ForceFramesPerSecond, Math.Max(inputTick, timeline.EarliestTick), inputTick, ignoresLock);
        foreach (var observer in character.Observers)
            observer.OnForceAdded(force, forceType);
    }

    /// <summary>Pulls the character over a distance within some ticks, with a smooth start and end.</summary>
    public void Glide(Vector2 way, int inputTick, int ticks)
    {
        var first = Math.Max(inputTick, timeline.EarliestTick);
        for (var i = 0; i < ticks; i++)
        {
            var share = Easing.Evaluate(Ease.InOutSine, (i + 1f) / ticks) - Easing.Evaluate(Ease.InOutSine, (float)i / ticks);
            AddUniqueForce(way * share, first + i, inputTick + i, ignoreLock: true);
        }
    }

    /// <summary>Applies a whole force in one tick. Copies that only show the character pass it to their prediction.</summary>
    public void AddUniqueForce(Vector2 force, int currentTick, int inputTick, bool ignoreLock)
    {
        if (character.IsSimulated)
        {
            timeline.AddPush(force, currentTick, inputTick, ignoreLock);
            return;
        }

        if (!ignoreLock)
            return;

        foreach (var observer in character.Observers)
            observer.AddPredictedForce(force, physics.GetNextPhysicSimulation(currentTick));
    }

    private void BreakForceInSmallInputs(Vector2 force, int currentTick, int inputTick, bool ignoreLock)
    {
        for (var i = 0; ; i++)
        {
            var piece = force * (SumOfFrames((i + 1) * FramesPerTick) - SumOfFrames(i * FramesPerTick));
            AddUniqueForce(piece, currentTick + i, inputTick + i, ignoreLock);
            if (!(piece.LengthSquared() >= ShortestStepSquared))
                return;
        }
    }

    /// <summary>The movement by a force of 1 in its first frames.</summary>
    private static float SumOfFrames(int count) => (MathF.Pow(RetainedPerFrame, count) - 1) / (RetainedPerFrame - 1);
}
