using System.Numerics;
using Engine.Rendering;
using Game.Match.Flow;
using Game.Match.Simulation;

namespace Game.Match.Cameras;

/// <summary>Shows the arena from high above while a match is in its lobby, and moves down to the player when it begins.</summary>
public sealed partial class MinigameCameraController : Behaviour
{
    [Dependency] private partial GameCore? Core { get; }

    private const float TransitionSeconds = 1.5f;
    private const float LandingShake = 1;

    /// <summary>Distance from the camera to its target at the start and at the end of the countdown, in world units.</summary>
    [Field] private float _initialZoomDistance = 90;
    [Field] private float _finalZoomDistance = 42;

    /// <summary>Initial tilt in degrees. The final tilt is that of the gameplay camera.</summary>
    [Field] private float _initialAngle = 80;

    /// <summary>Shares of the countdown after which the camera has reached the player and the final tilt.</summary>
    [Field] private float _percentageTimeToFocusPlayer = 0.6f;
    [Field] private float _percentageTimeToGameplayAngle = 0.9f;

    private GameplayCameraController _gameplayCamera = null!;
    private MinigameCameraTransitioner? _transitioner;
    private Camera _camera = null!;
    private LayerMask _cameraLayers;
    private float _gameplayAngle;
    private float _zoomDuration = -1;
    private float _timePassed;
    private bool _showedTransition;

    /// <summary>Hands over to the gameplay camera. Only the first call has an effect.</summary>
    public void ShowFinalMiniGameShot()
    {
        if (_showedTransition || !IsActiveAndEnabled || !_gameplayCamera.MainPlayerTransform.Exists())
            return;

        _showedTransition = true;
        Place(_gameplayCamera.PlayerPosition, _gameplayAngle, _finalZoomDistance);
        _gameplayCamera.ResetZoom(ignoreLock: false);
        _gameplayCamera.Shake(TransitionSeconds, LandingShake, delay: 0);
        if (_transitioner.Exists())
        {
            _transitioner.Duration = TransitionSeconds;
            _transitioner.Enabled = true;
        }
        else
            _gameplayCamera.PositionUpdateLock = false;

        Enabled = false;
    }

    protected override void Awake()
    {
        (_gameplayCamera, _camera) = (GetComponent<GameplayCameraController>()!, GetComponent<Camera>()!);
        _transitioner = GetComponent<MinigameCameraTransitioner>();
        _gameplayAngle = Transform.EulerAngles.X;
        _cameraLayers = _camera.CullingMask;
    }

    protected override void Start()
    {
        // A preview of an arena without a match does not need the descent.
        if (!GameCore.Enabled || !Core.Exists())
        {
            Enabled = false;
            return;
        }

        _gameplayCamera.PositionUpdateLock = true;

        // The lobby's map covers the whole arena, so the arena need not be drawn. Local matches have no such map.
        if (!Core.RefereeHolder.MatchType.IsLocalMatch())
            _camera.CullingMask = LayerMask.Of("Minigame", "UI").Bits & _cameraLayers.Bits;

        Place(Vector3.Zero, _initialAngle, _initialZoomDistance);
    }

    protected override void LateUpdate()
    {
        var referee = GameCore.Enabled ? GameCore.MatchReferee : null;
        if (!referee.Exists())
            return;

        _timePassed += Runtime.Current.Time.Delta;
        if (referee.State == MatchState.Running)
        {
            // A spectator may have no player to follow yet when the match is already running.
            _camera.CullingMask = _cameraLayers;
            ShowFinalMiniGameShot();
        }
        else if (referee is { State: MatchState.Lobby, TicksToStartMatch: > 0 and var ticks })
            Descend(ticks / (float)GameConstants.TicksPerSecond);
    }

    private void Descend(float secondsLeft)
    {
        if (_zoomDuration < 0)
            (_zoomDuration, _timePassed) = (secondsLeft, 0);

        var way = ShareOf(1);
        Place(
            _gameplayCamera.PlayerPosition * ShareOf(_percentageTimeToFocusPlayer),
            float.Lerp(_initialAngle, _gameplayAngle, ShareOf(_percentageTimeToGameplayAngle)),
            float.Lerp(_initialZoomDistance, _finalZoomDistance, way));
    }

    private float ShareOf(float countdown) => Math.Clamp(_timePassed / MathF.Max(_zoomDuration * countdown, 0.0001f), 0, 1);

    private void Place(Vector3 focus, float tilt, float distance)
    {
        var rotation = Rotation.FromEuler(tilt, 0, 0);
        Transform.SetPose(focus - Vector3.Transform(Vector3.UnitZ, rotation) * distance, rotation);
    }
}
