using System.Numerics;
using Game.Platform.Geometry;
using Game.Platform.Interpolation;

namespace Game.Match.Animals;

/// <summary>How an animal turns, and how its legs keep up with the ground that passes below them.</summary>
internal sealed class CharacterGait
{
    private const float RotationSnap = 130;
    private const float AxisSnap = 5;

    /// <summary>The speed at which the running clip's feet do not slip.</summary>
    private const float RunningSpeed = 4.2f;

    private readonly Transform _player;
    private readonly Transform _model;
    private EulerAnglesInterpolator _rotation = new(Vector3.Zero, RotationSnap);
    private Vector2Interpolator _axis = new(Vector2.Zero, AxisSnap);
    private FloatInterpolator _ahead = new(0, maxDelta: AxisSnap, epsilon: 0.1f);
    private FloatInterpolator _speed;
    private Vector3 _lastPosition;

    public CharacterGait(Transform player, Transform model) => (_player, _model) = (player, model);

    /// <summary>Where the animal looks while it aims; none to look where it goes.</summary>
    public Vector3? Aim { get; set; }

    /// <summary>Stands and looks as the player does now, without turning there.</summary>
    public void Snap()
    {
        _rotation = new EulerAnglesInterpolator(_player.EulerAngles, RotationSnap);
        _model.Rotation = _player.Rotation;
        _lastPosition = _player.Position;
        _speed = new FloatInterpolator(0);
    }

    /// <summary>Turns the model on.</summary>
    /// <param name="blends">Blends between running ahead and aside, in place of four directions.</param>
    /// <returns>How much it runs aside and ahead.</returns>
    public Vector2 Turn(bool isMoving, bool ignoresAim, bool blends)
    {
        var aim = ignoresAim ? null : Aim;
        _rotation.UpdateValue(aim ?? _player.EulerAngles);
        _model.Rotation = Rotation.FromEuler(_rotation.CurrentValue);
        var turned = _model.EulerAngles.Y - _player.EulerAngles.Y;
        if (blends)
            return Blend(isMoving, follows: aim == null, turned);

        return isMoving ? Nearest(turned < 0 ? turned + 360 : turned) : Vector2.Zero;
    }

    /// <summary>How fast the animal is, beside the speed of its running clip.</summary>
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
        _axis.UpdateValue(!follows ? new Vector2(-sin, cos) : isMoving ? Vector2.UnitY : Vector2.Zero);
        _ahead.UpdateValue(isMoving ? 1 : 0);
        if (follows || !isMoving)
            return new Vector2(0, _ahead.CurrentValue);

        var axis = _axis.CurrentValue;
        return axis.Length() > 0.00001f ? Vector2.Normalize(axis) : Vector2.Zero;
    }

    private static Vector2 Nearest(float turned) => turned switch
    {
        >= 30 and <= 150 => -Vector2.UnitX,
        > 150 and < 210 => -Vector2.UnitY,
        >= 210 and <= 330 => Vector2.UnitX,
        _ => Vector2.UnitY,
    };
}
