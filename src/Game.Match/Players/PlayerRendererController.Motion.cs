/*
 * Places the drawn animal and plays its walking, aiming and water states. A physics step first
 * updates the force prediction, then stores the player's position plus the part of the push that
 * no wall stops. InterpolateRenderer feeds that to the shown position and takes the height from
 * _depth. Diving, surfacing, sinking and hopping share _depth and the single _water tween, and
 * each completes the running tween before it starts its own. Turning to aim is separate and can be
 * locked.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;
using Game.Platform.Collections;
using Game.Platform.Geometry;

namespace Game.Match.Players;

/// <remarks>Where the animal is seen: it glides after its player, who moves in ticks, and runs ahead where he is being pushed.</remarks>
public sealed partial class PlayerRendererController : IGamePhysicsObserver, IMovement, IAimWeapon, ILake
{
    private const float SmallestPush = 0.001f;
    private const float WallMargin = 0.75f;
    private const float SecondsAfterAim = 0.35f;
    private const float SwimSeconds = 0.15f;
    private const float DiveDepth = -3;
    private const float SurfacingDepth = -2.5f;
    private const float HopHeight = 3.5f;

    private readonly ForcePrediction _forcePrediction = new();
    private ShownPosition _position;
    private Vector2 _lastPredictedPosition;
    private Tween _stopAiming;
    private Tween _water;
    private float _depth;
    private bool _lockedRotation;

    public void OnBeforePhysics()
    {
        if (Initialized)
            _forcePrediction.UpdatePrediction(Tick, Lerp);
    }

    public void OnAfterPhysics()
    {
        if (!Initialized)
            return;

        _lastPredictedPosition = Transform.Position.ToVector2();
        var push = _forcePrediction.PredictedDisplacement;
        // The limit applies to the squared length, so pushes up to about 0.032 long are ignored.
        // This also keeps FreeShare from dividing by zero.
        if (push.LengthSquared() > SmallestPush)
            _lastPredictedPosition += push * FreeShare(push);
    }

    public bool PendingPhysicsStep() => false;

    public void OnForceAdded(MovementForceType forceType)
    {
    }

    public void AddPredictedForce(Vector2 force, int tick) => _forcePrediction.AddForce(force, tick);

    public void OnStartMoving()
    {
        if (Renderer.Exists())
            Renderer.StartWalk();
    }

    public void OnStopMoving()
    {
        if (Renderer.Exists())
            Renderer.StopWalk();
    }

    public void UpdateAimRotation(SkillProfile skillProfile, Vector2 dir, bool isCancelling)
    {
        if (!Renderer.Exists())
            return;

        // A rotation lock holds back the turn but not the aim animation.
        ForceAimRotation(dir);
        Renderer.ShowAimAnim(skillProfile, isCancelling);
    }

    public void ForceAimRotation(Vector2 dir)
    {
        if (_lockedRotation || !Character.Exists())
            return;

        // A stop still pending from an earlier aim would otherwise end this one.
        _stopAiming.Kill();
        Character.SetRotation(true, new Vector3(0, dir == Vector2.Zero ? 0 : Rotation.YawOf(dir.ToVector3()), 0));
    }

    /// <summary>Looks on for a moment, as a shot may follow.</summary>
    public void StopAimRotation()
    {
        if (_lockedRotation)
            return;

        // The wait starts over, so the 0.35 seconds count from the latest call.
        _stopAiming.Kill();
        _stopAiming = Tween.After(SecondsAfterAim, StopAimRotationImmediately).For(this);
    }

    public void StopAimRotationImmediately()
    {
        if (!_lockedRotation && Character.Exists())
            Character.SetRotation(false);
    }

    /// <summary>
    /// Holds back both turning to aim and the end of it. A delayed stop that comes due while locked
    /// does nothing and isn't made up for on unlocking.
    /// </summary>
    public void LockAllRotationChange() => _lockedRotation = true;

    public void UnlockAllRotationChange() => _lockedRotation = false;

    public void HideDynamicAim(SkillProfile? skillProfile)
    {
        if (Renderer.Exists())
            Renderer.HideAimAnim(skillProfile);
    }

    public void HideGenericAim(SkillProfile? skillProfile) => HideDynamicAim(skillProfile);

    public void DraggedAimToCenter(SkillProfile skillProfile)
    {
        if (Renderer.Exists())
            Renderer.CancelAimAnim(skillProfile);
    }

    public void StartSwimming()
    {
        if (!Renderer.Exists())
            return;

        Sink(-Character!.WaterYOffset);
        Renderer.SetIsOnWater(true);
        StopAimRotation();
        Renderer.Status.SplashWater();
        if (TryGetOwnCamera(out var camera))
            camera.OnEnterWater();
    }

    public void StopSwimming()
    {
        if (!Renderer.Exists())
            return;

        Sink(0);
        Renderer.SetIsOnWater(false);
        if (TryGetOwnCamera(out var camera))
            camera.OnLeaveWater();
    }

    public void StartUnderWater()
    {
        if (!Renderer.Exists() || IsDead)
            return;

        Character!.ForceStopWaterEffect(trailOnly: false);
        if (TryGetOwnCamera(out var camera))
            camera.OnUnderwaterEnter();

        // The seconds of several components add up: 2 and 3 give 5, and none gives 0.
        var seconds = SceneObject.GetComponents<IWalkUnderWater>().Sum(static dive => dive.WalkUnderWaterSeconds);
        // The former motion is completed first, so that the dive starts from its final depth. The
        // player is hidden when the new sequence is killed, not when this method returns.
        _water.Kill(complete: true);
        _water = Tween.Sequence()
            .Append(Tween.Value(_depth, DiveDepth, SwimSeconds, SetDepth))
            .Append(() => Renderer.Status.PlaySnorkelParticle(seconds))
            .For(this)
            .OnKill(() => SetUnderWater(true));
    }

    public void StopUnderWater(bool isGoingToGround)
    {
        if (!Renderer.Exists() || IsDead)
            return;

        // Killing an unfinished dive runs its OnKill, which hides the player, so showing him again
        // has to come afterwards.
        _water.Kill(complete: true);
        SetUnderWater(false);
        Renderer.Status.SplashWater();
        if (isGoingToGround)
            return;

        // Starts at the water offset that SetUnderWater has just set, goes to -2.5 and returns,
        // with 0.075 seconds for each half.
        _water = Tween.Sequence()
            .Append(Tween.Value(_depth, SurfacingDepth, SwimSeconds / 2, SetDepth))
            .Append(Tween.Value(SurfacingDepth, -Character!.WaterYOffset, SwimSeconds / 2, SetDepth))
            .For(this);
        if (TryGetOwnCamera(out var camera))
            camera.OnUnderwaterLeave();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        // The object may have been moved while disabled, so a position from before that must not
        // be drawn.
        _lastPredictedPosition = Transform.Position.ToVector2();
    }

    private void StartMotion()
    {
        _lastPredictedPosition = Transform.Position.ToVector2();
        _position = new ShownPosition(_lastPredictedPosition);
        Renderer!.Transform.Position = Transform.Position;
        // Swimming or walking may have begun before there was a renderer, when these callbacks did
        // nothing, so they are called again.
        if (_movement is { IsSwimming: true })
            StartSwimming();
        if (_movement is { IsMoving: true })
            OnStartMoving();
    }

    /// <summary>How much of a push is not cut short by a wall.</summary>
    private float FreeShare(Vector2 push)
    {
        // Takes the distance to the wall less a margin, as a share of the push. With a push of 4
        // and a wall at 2.75 that is (2.75 - 0.75) / 4 = 0.5. A wall nearer than the margin gives
        // 0, and no wall gives 1. The push must have a length above zero.
        var way = push.ToVector3();
        var length = way.Length();
        return Physics.Raycast(Transform.Position + Vector3.UnitY * 0.5f, way / length, out var wall, length, GameplayHelper.ObstacleMask)
            ? MathF.Max(wall.Distance - WallMargin, 0) / length
            : 1;
    }

    private void InterpolateRenderer()
    {
        _position.Update(_lastPredictedPosition, Tick, _movement.Exists() ? _movement.CorrectionCount : 0);
        // The height comes from _depth alone, so the tweens that write it lift or lower the animal
        // without disturbing its path over the ground.
        Renderer!.Transform.Position = _position.Value.ToVector3() with { Y = _depth };
    }

    /// <summary>Leaps over whatever is in the way.</summary>
    private void Hop(float seconds)
    {
        var height = _depth;
        _water.Kill(complete: true);
        // From height 0 with 1 second, he rises to 3.5 in the first half second and falls back in
        // the other.
        _water = Tween.Sequence()
            .Append(Tween.Value(height, height + HopHeight, seconds / 2, SetDepth).Ease(Ease.OutCubic))
            .Append(Tween.Value(height + HopHeight, height, seconds / 2, SetDepth).Ease(Ease.InCubic))
            .For(this)
            .OnComplete(Land);

        void Land()
        {
            // Water is checked on landing, as the leap may have crossed a shore, so he can end at
            // another depth than he began.
            var isInWater = Renderer!.IsOnWater;
            SetDepth(isInWater ? -Character!.WaterYOffset : 0);
            if (!isInWater)
                Renderer.Status.PlayThrustScorchEffect();
        }
    }

    private void Sink(float depth)
    {
        _water.Kill(complete: true);
        _water = Tween.Value(_depth, depth, SwimSeconds, SetDepth).For(this);
    }

    private void SetDepth(float depth) => _depth = depth;

    private void SetUnderWater(bool isUnderWater)
    {
        if (!Renderer.Exists() || !Character.Exists())
            return;

        Renderer.ForceHidePlayerRenderer(isUnderWater);
        Renderer.ForceHideHudRenderer(isUnderWater);
        // Set in both directions, so a caller that wants another depth must set it after this
        // call.
        SetDepth(-Character.WaterYOffset);
        if (isUnderWater)
            return;

        Renderer.Status.StopSnorkelParticle();
        Character.ForceStartWaterEffect(trailOnly: true);
    }
}
