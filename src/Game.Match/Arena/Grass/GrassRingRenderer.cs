using System.Numerics;
using Game.Match.Drops;
using Game.Match.Simulation;
using Game.Platform.Interpolation;

namespace Game.Match.Arena;

/// <summary>Ring of grass blades that marks the radius within which the player sees others among plants.</summary>
public sealed partial class GrassRingRenderer : BaseRenderer
{
    [Field] private GroundMark _mark = null!;
    [Field] private GrassBlades _blades = null!;

    /// <summary>Strength of the swaying around an animal that stands still; a running animal has 1.</summary>
    [Field] private float _standingStillAmplitude = 0.6f;

    /// <summary>Speed at which the blades sway most, in world units per second.</summary>
    [Field] private float _maximumPlayerSpeed = 4.2f;

    private FloatInterpolator _radius;
    private Vector3 _lastPosition;

    /// <summary>Called each frame. A radius of 0 closes the ring.</summary>
    /// <param name="radius">Radius of the player's vision in world units.</param>
    /// <param name="roundness">How far a special's vision has opened, from 0 to 1.</param>
    public void Show(float radius, float roundness)
    {
        _radius.UpdateValue(radius);
        var isOpen = _radius.CurrentValue > 0.05f;
        if (_mark.SceneObject.ActiveSelf != isOpen)
        {
            _mark.SceneObject.SetActive(isOpen);
            _blades.SceneObject.SetActive(isOpen);
        }

        _mark.Transform.LocalScale = _blades.Transform.LocalScale = new(_radius.CurrentValue * 2);
        var seconds = Runtime.Current.Time.Delta;
        var speed = seconds > 0 ? Vector3.Distance(Transform.Position, _lastPosition) / seconds : 0;
        _lastPosition = Transform.Position;
        _blades.Bend(float.Lerp(_standingStillAmplitude, 1, Easing.Evaluate(Ease.InOutQuad, MathF.Min(speed / _maximumPlayerSpeed, 1))), roundness);
    }

    protected override void AwakeCallback() => _radius = new FloatInterpolator(0);
}
