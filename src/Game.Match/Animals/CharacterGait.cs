using System.Numerics;
using Game.Platform.Geometry;
using Game.Platform.Interpolation;

namespace Game.Match.Animals;

/// <summary>Turns an animal's model, and adapts the speed of its running animation to the ground speed.</summary>
internal sealed class CharacterGait
{
    private const float RotationSnap = 130;
    private const float AxisSnap = 5;

    /// <summary>Speed in world units per second at which the running clip plays at its own pace.</summary>
    private const float RunningSpeed = 4.2f;

    private readonly Transform _player;
    private readonly Transform _model;
    private EulerAnglesInterpolator _rotation = new(Vector3.Zero, RotationSnap);
    private Vector2Interpolator _axis = new(Vector2.Zero, AxisSnap);
    private FloatInterpolator _ahead = new(0, maxDelta: AxisSnap, epsilon: 0.1f);
    private FloatInterpolator _speed;
    private Vector3 _lastPosition;

    public CharacterGait(Transform player, Transform model) => (_player, _model) = (player, model);

    /// <summary>Direction in which the animal aims, as Euler angles; null to look in the direction of movement.</summary>
    public Vector3? Aim { get; set; }

    /// <summary>Sets the model to the player's present rotation, without a transition.</summary>
    public void Snap()
    {
        _rotation = new EulerAnglesInterpolator(_player.EulerAngles, RotationSnap);
        _model.Rotation = _player.Rotation;
        _lastPosition = _player.Position;
        _speed = new FloatInterpolator(0);
    }

    /// <summary>Turns the model by one frame.</summary>
    /// <param name="blends">Blend between forward and sideways movement, instead of using four fixed directions.</param>
    /// <returns>Sideways and forward movement relative to the model.</returns>
    public Vector2 Turn(bool isMoving, bool ignoresAim, bool blends)
    {
        var aim = ignoresAim ? null : Aim;
        _rotation.UpdateValue(NearestTurn(aim ?? _player.EulerAngles));
        _model.Rotation = Rotation.FromEuler(_rotation.CurrentValue);
        var turned = _model.EulerAngles.Y - _player.EulerAngles.Y;
        if (blends)
            return Blend(isMoving, follows: aim == null, turned);

        return isMoving ? Nearest(turned < 0 ? turned + 360 : turned) : Vector2.Zero;
    }

    /// <summary>Returns the animal's speed relative to that of its running clip.</summary>
    public float MeasurePace(float seconds)
    {
        var way = (_player.Position - _lastPosition).ToVector2().Length();
        _lastPosition = _player.Position;
        _speed.UpdateValue(MathF.Min(way / seconds, 2 * RunningSpeed));
        return _speed.CurrentValue / RunningSpeed;
    }

    private Vector2 Blend(bool isMoving, bool follows, float turned)
    {
        var (sin, cos) = MathF.SinCos(turned * (MathF.PI / 180));

        // An animal that starts or stops while it aims to the side keeps stepping to that side. After the aim, it starts straight ahead.
        if (isMoving || !follows)
            _axis.UpdateValue(follows ? Vector2.UnitY : new Vector2(-sin, cos));
        else if (_ahead.CurrentValue == 0)
            _axis.SetValue(Vector2.UnitY);

        _ahead.UpdateValue(isMoving ? 1 : 0);
        var axis = _axis.CurrentValue;
        return axis.Length() > 0.00001f ? Vector2.Normalize(axis) * _ahead.CurrentValue : Vector2.Zero;
    }

    /// <summary>Returns the same direction by the shortest turn. From 350 to 10 degrees are 20, not 340, for which the model would snap.</summary>
    private Vector3 NearestTurn(Vector3 angles)
    {
        var yaw = _rotation.CurrentValue.Y;
        return angles with { Y = yaw + MathF.IEEERemainder(angles.Y - yaw, 360) };
    }

    private static Vector2 Nearest(float turned) => turned switch
    {
        >= 30 and <= 150 => -Vector2.UnitX,
        > 150 and < 210 => -Vector2.UnitY,
        >= 210 and <= 330 => Vector2.UnitX,
        _ => Vector2.UnitY,
    };
}
