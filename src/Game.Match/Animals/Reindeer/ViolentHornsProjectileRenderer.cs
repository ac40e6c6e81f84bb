/*
 * Moves the antler each frame towards its parent through an interpolator and turns it by an angle
 * that depends on the frame time.
 */
using Game.Platform.Interpolation;

namespace Game.Match.Animals;

/// <summary>Draws a flying antler, which spins and follows its projectile smoothly.</summary>
public sealed partial class ViolentHornsProjectileRenderer : Behaviour
{
    private const float LongestGlide = 10;

    /// <summary>Degrees per second.</summary>
    [Field] private float _turn = 1100;

    private Vector3Interpolator? _place;

    /// <summary>
    /// Drops the old interpolator, so an antler that is enabled again starts at its parent instead
    /// of gliding from its last place.
    /// </summary>
    protected override void OnEnable() => _place = null;

    protected override void LateUpdate()
    {
        if (!Transform.Parent.Exists())
            return;

        var target = Transform.Parent.Position;
        var place = _place ?? new Vector3Interpolator(target, LongestGlide);
        place.UpdateValue(target);
        _place = place;
        Transform.SetPose(place.CurrentValue, Transform.Rotation * Rotation.Yaw(_turn * Runtime.Current.Time.Delta));
    }
}
