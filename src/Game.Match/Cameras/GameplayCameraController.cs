using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Visibility;
using Game.Platform.Collections;
using Game.Platform.Geometry;
using Game.Platform.Interpolation;
using Game.Platform.Sound;

namespace Game.Match.Cameras;

/// <summary>
/// The camera of a match. It follows the watched player at a fixed angle, looks ahead in the direction of movement, and shakes on hits.
/// </summary>
public sealed partial class GameplayCameraController : Behaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial InputState Input { get; }

    private const float ZoomSpeed = 12;
    private const float OffsetSpeed = 1.8f;
    private const float FarthestLean = 10;
    private const float PlaneDistThreshold = 5;
    private const float SecondsToSpectate = 2;
    private const float SecondsOfSpectatorMove = 0.2f;

    /// <summary>Range of ground to show around the player, in world units.</summary>
    [Field] public float DesiredRange { get; private set; } = 7.2f;

    /// <summary>Additional range while the player moves, in world units.</summary>
    [Field] private float _desiredMovingRange = 0.9f;

    /// <summary>How far the camera looks ahead of the player, in world units.</summary>
    [Field] private float _desiredOffsetRange = 1.9f;

    [Field] private Vector3 _spectatorOffset = new(0, 0, -0.8f);

    /// <summary>
    /// Shift of the view towards the top, in world units, if there are no touch controls on
    /// the lower part of the screen. Animals are then visible equally far above and below.
    /// </summary>
    [Field] private float _roomWithoutThumbs = 0.6f;

    /// <summary>Distance of the far plane at the normal zoom, in world units.</summary>
    [Field] private float _cameraFarPlaneBaseDist = 200;

    /// <summary>Listener object for sounds, if the surrounding app does not provide one.</summary>
    [Field] private Transform? _listener;

    /// <summary>Effect around the winners.</summary>
    [Field] private SceneObject? _winnersParty;

    private Camera _cameraComponent = null!;
    private Vector3Interpolator _cameraPositionInterpolator;
    private Transform? _mainPlayerTransform;
    private HealthController? _watchedHealth;
    private Vector3 _offset = new(0, 10, -15);
    private Vector2 _movementVector;
    private bool _hasInput;
    private bool _canChangeCameraYPosition;
    private bool _positionUpdateLock;
    private bool _isChangingZoom;
    private bool _isResettingZoom;
    private float _watchingSeconds;
    private float _zoom;
    private float _currentTargetZoom;
    private float _zoomCorrection;
    private float _cameraPlayerBaseDistance;
    private float _eulerAngle;
    private float _fieldOfView;
    private float _baseZoom;
    private float _moveZoom;
    private float _moveOffset;

    /// <summary>The camera of the match on this client; null on dedicated servers.</summary>
    public static GameplayCameraController? Main
    {
        get
        {
            var main = Camera.Main;
            return main.Exists() ? main.GetComponent<GameplayCameraController>() : null;
        }
    }

    /// <summary>Rejects changes of the zoom that do not ignore the lock.</summary>
    public bool ZoomLock { get; set; }

    /// <summary>Additional zoom from the items of the watched player, as a share.</summary>
    public float AdditionalZoomPercentage { get; private set; }

    public Transform? MainPlayerTransform => _mainPlayerTransform;

    public Vector3 PlayerPosition
    {
        get
        {
            var position = _mainPlayerTransform.Exists() ? _mainPlayerTransform.Position : Vector3.Zero;
            return _canChangeCameraYPosition ? position : position with { Y = 0 };
        }
    }

    /// <summary>True while another component moves the camera. Afterwards the camera continues smoothly from its last position.</summary>
    public bool PositionUpdateLock
    {
        get => _positionUpdateLock;
        set
        {
            _positionUpdateLock = value;
            if (!value)
                _cameraPositionInterpolator = new Vector3Interpolator(Transform.Position);
        }
    }

    /// <summary>Returns the camera's final position for a player who stands still.</summary>
    public Vector3 CalculateFinalPosition() => PlayerPosition + OffsetAt(_currentTargetZoom * (1 + AdditionalZoomPercentage), Vector2.Zero);

    public void SetMainPlayerTransform(Transform newTransform, bool canChanceYPosition)
    {
        var isFirst = !_mainPlayerTransform.Exists();
        (_mainPlayerTransform, _canChangeCameraYPosition) = (newTransform, canChanceYPosition);
        if (isFirst)
            JumpToPlayer();
    }

    /// <summary>Reads the additional zoom from the items of the watched player.</summary>
    public void RefreshAdditionalFov()
    {
        var player = MainPlayer?.Behaviour;
        if (player.Exists())
            AdditionalZoomPercentage = player.GetComponents<IFovAmplifier>().Sum(static item => item.AdditionalFovPercentage);
    }

    /// <summary>Sets the direction of the player's stick for this frame, with a length up to 1.</summary>
    public void InputMove(Vector2 direction) => (_movementVector, _hasInput) = (direction, true);

    public void ResetZoom(bool ignoreLock)
    {
        if (ZoomLock && !ignoreLock)
            return;

        if (ignoreLock && _mainPlayerTransform.Exists() && _mainPlayerTransform.GetComponentInParent<CameraModifier>() is { } modifier)
        {
            SetZoomForRange(modifier.Range, ignoreLock: true);
            return;
        }

        _eulerAngle = Transform.LocalEulerAngles.X * (MathF.PI / 180);
        _fieldOfView = _cameraComponent.FieldOfView * (MathF.PI / 180);
        var slant = MathF.Sin(_eulerAngle);
        _baseZoom = ZoomForRange(DesiredRange);
        _moveZoom = ZoomForRange(_desiredMovingRange);
        _moveOffset = _desiredOffsetRange * slant / MathF.Tan(_fieldOfView);
        _zoomCorrection = 2 * MathF.Cos(_eulerAngle) - slant / MathF.Tan(_eulerAngle + _fieldOfView / 2) - slant / MathF.Tan(_eulerAngle - _fieldOfView / 2);
        _currentTargetZoom = _baseZoom;
        _isResettingZoom = true;
    }

    /// <summary>Sets the zoom so that this range of ground around the player is visible.</summary>
    public void SetZoomForRange(float range, bool ignoreLock)
    {
        if (ZoomLock && !ignoreLock)
            return;

        _currentTargetZoom = ZoomForRange(range);
        _isChangingZoom = true;
        if (_zoom > _currentTargetZoom * (1 + AdditionalZoomPercentage))
            _isResettingZoom = true;
    }

    /// <summary>True if a position is on the screen.</summary>
    public bool IsInView(Vector3 position)
    {
        var at = _cameraComponent.WorldToViewportPoint(position);
        return at is { Z: > 0, X: >= 0 and < 1, Y: >= 0 and < 1 };
    }

    /// <summary>Counts the players who are on the screen and not hidden from the watched player.</summary>
    public int CountVisiblePlayers(Func<SceneObject, bool>? predicate = null)
    {
        var count = 0;
        foreach (var player in MainPlayer?.SpawnedPlayers ?? [])
        {
            if (player.Exists() && (predicate == null || predicate(player)) && player.GetComponent<VisibilityController>() is { } visibility
                && MainPlayer!.VisibilityHolder.Behaviour.Exists() && MainPlayer.VisibilityHolder.Status(visibility) == VisibilityStatus.Visible && IsInView(player.Transform.Position))
                count++;
        }

        return count;
    }

    protected override void Awake()
    {
        _cameraComponent = GetComponent<Camera>()!;
        _cameraPositionInterpolator = new Vector3Interpolator(Transform.Position);
        ResetZoom(ignoreLock: false);
        JumpToPlayer();
    }

    protected override void Start()
    {
        MainPlayer?.AddSetHandler(OnUpdateBehaviour);
        OnUpdateBehaviour();
    }

    protected override void OnDestroy()
    {
        MainPlayer?.RemoveSetHandler(OnUpdateBehaviour);
        if (_watchedHealth.Exists())
            _watchedHealth.OnTookDamage -= TakeDamage;

        _shakeAnimation.Kill();
        _punchAnimation.Kill();
        base.OnDestroy();
    }

    protected override void LateUpdate()
    {
        if (!_mainPlayerTransform.Exists() && !IsShowingWinners)
            return;

        if (IsShowingWinners)
            ShowWinners();
        else if (!PositionUpdateLock)
            Follow();

        // The listener is near the player, but turned like the camera.
        var ears = Vector3.Lerp(PlayerPosition, Transform.Position, 0.05f);
        SoundsManager.SetupListener(ears, Transform.Rotation);
        if (_listener.Exists())
            _listener.SetPose(ears, Transform.Rotation);
    }

    private float ZoomForRange(float range) => 2 * range * MathF.Sin(_eulerAngle) / MathF.Tan(_fieldOfView);

    private void OnUpdateBehaviour()
    {
        if (_watchedHealth.Exists())
            _watchedHealth.OnTookDamage -= TakeDamage;

        var player = MainPlayer?.Behaviour;
        _watchedHealth = player.Exists() ? player.GetComponent<HealthController>() : null;
        if (_watchedHealth.Exists())
            _watchedHealth.OnTookDamage += TakeDamage;
        if (!player.Exists())
            return;

        SetMainPlayerTransform(player.SceneObject.FindDrawnPlace(), canChanceYPosition: false);
        RefreshAdditionalFov();
    }

    private void JumpToPlayer()
    {
        _zoom = _currentTargetZoom * (1 + AdditionalZoomPercentage);
        _offset = OffsetAt(_zoom, Vector2.Zero);
        if (!PositionUpdateLock)
            Transform.Position = PlayerPosition + _offset;

        _cameraPositionInterpolator = new Vector3Interpolator(Transform.Position);
    }

    private Vector3 OffsetAt(float zoom, Vector2 movement) => new(
        movement.X * _moveOffset,
        MathF.Sin(_eulerAngle) * zoom,
        (_zoomCorrection / 2 - MathF.Cos(_eulerAngle)) * zoom + movement.Y * _moveOffset + (Input.IsTouchUsed ? 0 : _roomWithoutThumbs));

    private void Follow()
    {
        if (!_hasInput)
            _movementVector = Vector2.Zero;

        _hasInput = false;
        var seconds = Runtime.Current.Time.Delta;
        var distance = Vector3.Distance(Transform.Position, PlayerPosition);
        var lean = distance > _baseZoom + FarthestLean ? 0 : _movementVector.Length() * _moveZoom;
        var target = _currentTargetZoom * (1 + AdditionalZoomPercentage);
        _zoom += (target + lean - _zoom) * Math.Clamp(ZoomSpeed * seconds, 0, 1);
        _offset += (OffsetAt(_zoom, _movementVector) - _offset) * Math.Clamp(OffsetSpeed * seconds, 0, 1);
        _cameraPositionInterpolator.UpdateValue(PlayerPosition + _offset + _shakeScreenVector + _punchScreenVector + LeaveRoomToWatch(seconds));
        Transform.Position = _cameraPositionInterpolator.CurrentValue;
        AdjustFarPlane(distance);
    }

    /// <summary>Moves the view up while another player is watched, because the lower part of the screen shows information about them.</summary>
    private Vector3 LeaveRoomToWatch(float seconds)
    {
        _watchingSeconds = MainPlayer is { Behaviour: var watched, IsLocal: false } && watched.Exists() ? _watchingSeconds + seconds : 0;
        return _spectatorOffset * Math.Clamp((_watchingSeconds - SecondsToSpectate) / SecondsOfSpectatorMove, 0, 1);
    }

    private void AdjustFarPlane(float distance)
    {
        if (_zoom == _baseZoom)
            _cameraPlayerBaseDistance = distance;
        if (!_isChangingZoom)
            return;

        _cameraComponent.FarClip = _cameraFarPlaneBaseDist + (distance - _cameraPlayerBaseDistance);
        if (!_isResettingZoom || _cameraComponent.FarClip - _cameraFarPlaneBaseDist >= PlaneDistThreshold)
            return;

        _cameraComponent.FarClip = _cameraFarPlaneBaseDist;
        (_isChangingZoom, _isResettingZoom) = (false, false);
    }
}
