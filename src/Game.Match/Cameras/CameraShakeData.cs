using System.Numerics;

namespace Game.Match.Cameras;

/// <summary>A camera effect of a match: a shake, or a push in one direction.</summary>
public sealed partial class CameraShakeData : DataAsset
{
    public enum TweenType
    {
        Punch,
        Shake,
    }

    public enum DirectionType
    {
        World,

        /// <summary>Relative to the object that plays the effect.</summary>
        Local,
    }

    [Field(Alias = "type")] private TweenType _tweenType;
    [Field] private DirectionType _directionType;
    [Field] private float _strength;
    [Field] private Vector3 _direction;

    /// <summary>Duration in seconds; the delay as well.</summary>
    [Field] private float _duration;
    [Field] private float _delay;

    public void Play(Transform? from = null)
    {
        if (_tweenType == TweenType.Shake)
            DoShake();
        else
            DoPunch(from.Exists() && _directionType == DirectionType.Local ? Vector3.Transform(_direction, from.Rotation) : _direction);
    }

    public void DoPunch(Vector3 direction, float strengthMultiplier = 1)
    {
        var camera = GameplayCameraController.Main;
        if (camera.Exists())
            camera.Punch(_duration, _strength * strengthMultiplier, direction, _delay);
    }

    public void DoShake(float strengthMultiplier = 1)
    {
        var camera = GameplayCameraController.Main;
        if (camera.Exists())
            camera.Shake(_duration, _strength * strengthMultiplier, _delay);
    }
}
