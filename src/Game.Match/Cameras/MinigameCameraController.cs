using System.Numerics;
using Engine.Rendering;
using Game.Match.Flow;
using Game.Match.Simulation;

namespace Game.Match.Cameras;

/// <summary>Looks down on the arena from high above while a match waits in its lobby, and falls to the player once it begins.</summary>
public sealed partial class MinigameCameraController : Behaviour
{
    [Dependency] private partial GameCore? Core { get; }

    private const float TransitionSeconds = 1.5f;
    private const float LandingShake = 1;

    /// <summary>How far the camera is from what it looks at when the countdown begins, and when it ends.</summary>
    [Field] private float _initialZoomDistance = 90;
    [Field] private float _finalZoomDistance = 42;

    /// <summary>In degrees, as the gameplay camera's own tilt is.</summary>
    [Field] private float _initialAngle = 80;

    /// <summary>The shares of the countdown in which the camera finds the player and turns to the tilt of the game.</summary>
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

    /// <summary>Hands the picture over to the camera of the game; only the first call counts.</summary>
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
        // Whoever looks at an arena without a match is there already.
        if (!GameCore.Enabled || !Core.Exists())
        {
            Enabled = false;
            return;
        }

        _gameplayCamera.PositionUpdateLock = true;

        // The map of the lobby covers the arena, which need not be drawn below it. Who plays alone has no such map.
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
            // Whoever joins to watch may have nobody to follow yet.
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
