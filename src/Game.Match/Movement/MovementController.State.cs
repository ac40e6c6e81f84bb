/*
 * Keeps the character's moving, water and aiming state, and tells observers when it moves or
 * stands. Simulated copies derive the moving flag from the tick of the last move input, while
 * other copies take it from the server's state and announce its changes. Swimming resets the
 * speed, and being under water changes the scene object's layer. The aiming methods share one
 * flag, which decides whether AimDirection uses the stored direction or the transform's forward.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Arena;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Movement;

public sealed partial class MovementController
{
    private const float SecondsToSurface = 0.3f;

    private bool _previousIsMoving;
    private int _enforceInputCounter;
    private bool _isAiming;
    private Vector2 _aimingDirection;
    private bool _ignoreLakeSpeedChange;

    public bool IsMoving
    {
        get => _serverState.IsMoving;
        // Replaces only the flag, so the position and tick of the server's state stay as they
        // were.
        set => _serverState = _serverState with { IsMoving = value };
    }

    public bool IsSwimming { get; private set; }

    public bool IsUnderWater { get; private set; }

    /// <summary>Where the character aims, in the ground's x and z, or where it looks.</summary>
    public Vector3 AimDirection => _isAiming ? new Vector3(_aimingDirection, 0) : Transform.Forward;

    public void SetCannotStandStill(bool cannotStandStill)
    {
        if (IsServer)
            CannotStandStill = cannotStandStill;
    }

    public void StartSwimming()
    {
        if (_ignoreLakeSpeedChange)
            return;

        IsSwimming = true;
        ResetSpeed(0);
    }

    public void StopSwimming()
    {
        IsSwimming = false;
        ResetSpeed(0);
    }

    public void StartUnderWater()
    {
        if (IsDead)
            return;

        IsUnderWater = true;
        SceneObject.Layer = LayerNames.Find("PlayerUnderWater");
    }

    public void StopUnderWater(bool isGoingToGround)
    {
        if (IsDead)
            return;

        // Cleared before the routine starts, because Surface reads it after its wait: a character
        // that dives again 0.2 seconds later keeps the underwater layer when the 0.3 seconds are
        // over.
        IsUnderWater = false;
        if (IsServer)
            StartRoutine(Surface());
        else
            ReturnToPlayerLayer();
    }

    /// <summary>Lets the character keep its speed in water, or ends that.</summary>
    public void IgnoreLakeSpeedChange(bool ignore)
    {
        _ignoreLakeSpeedChange = ignore;
        // Entering water while the change was ignored left IsSwimming unset, so a character that
        // is still in water has to start swimming here.
        if (!ignore && Core.BiomeManager.GetBiome(Transform.Position).Type.IsWater())
            StartSwimming();
    }

    /// <summary>Knocked down.</summary>
    public void OnGround(SceneObject? attacker)
    {
        if (IsServer)
            _lockData.RemoveAllLocks();

        IsUnderWater = false;
    }

    public void UpdateAimRotation(SkillProfile skillProfile, Vector2 dir, bool isCancelling)
    {
        // Cancelling still stores the direction, but AimDirection then returns the transform's
        // forward.
        _isAiming = !isCancelling;
        _aimingDirection = dir;
    }

    public void ForceAimRotation(Vector2 dir)
    {
        _isAiming = true;
        _aimingDirection = dir;
    }

    public void StopAimRotation() => _isAiming = false;

    public void StopAimRotationImmediately() => _isAiming = false;

    public void HideDynamicAim(SkillProfile skillProfile) => _isAiming = false;

    public void HideGenericAim(SkillProfile skillProfile) => _isAiming = false;

    public void DraggedAimToCenter(SkillProfile skillProfile) => _isAiming = false;

    private IEnumerator<Wait> Surface()
    {
        yield return Wait.Seconds(SecondsToSurface);
        // It may have dived again meanwhile.
        if (!IsUnderWater)
            ReturnToPlayerLayer();
    }

    private void ReturnToPlayerLayer() => SceneObject.Layer = LayerNames.Find("Player");

    private void UpdateMovingFlag()
    {
        if (!IsSimulated)
        {
            if (IsMoving == _previousIsMoving)
                return;

            _previousIsMoving = IsMoving;
            AnnounceMoving();
            return;
        }

        // A player whose moves come late and in bunches does not stop between them.
        var lerp = _latencyController.Exists() ? _latencyController.LerpTicks : 0;
        // Without latency ticks the window is 1, otherwise it is capped at 4. With 6 latency ticks
        // at tick 100, the last input must be later than 96 minus the threshold.
        var window = lerp == 0 ? 1 : Math.Min(lerp, 4);
        var isMoving = _lastMoveTickInput > Tick - window - GameConstants.IsMovingFlagThreshold || CannotStandStill;
        // The counter rises only while the flag is unchanged. If the limit were 2, three calls
        // would return and the fourth would announce the same state again, so observers must
        // accept repeats.
        if (isMoving == IsMoving && _enforceInputCounter++ <= GameConstants.IsMovingEnforcerTicks)
            return;

        IsMoving = isMoving;
        _enforceInputCounter = 0;
        AnnounceMoving();
    }

    private void AnnounceMoving()
    {
        foreach (var observer in _observers)
        {
            if (IsMoving)
                observer.OnStartMoving();
            else
                observer.OnStopMoving();
        }
    }
}
