using System.Numerics;
using Game.Match.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Specials;

/// <summary>Shows a hidden player the distance from which others can see them.</summary>
public sealed partial class InvisibilityCircleRenderer : BaseRenderer, IGameUpdateObserver
{
    private const float SmallestRadius = 0.3f;
    private const float ShareOfWay = 0.2f;
    private const float StepsPerSecond = 60;

    /// <summary>Draws the circle, with a width of one world unit.</summary>
    [Field] private MeshFieldOfViewCreator _viewCreator = null!;

    private float _radius;
    private float _currentRadius;

    public void Enable(bool enable)
    {
        if (!enable)
            (_radius, _currentRadius) = (0, 0);

        _viewCreator.SceneObject.SetActive(enable);
    }

    /// <summary>Sets the radius in world units, to which the circle grows or shrinks.</summary>
    public void SetRadius(float radius)
    {
        _radius = radius;
        Draw(float.Lerp(SmallestRadius, radius, ShareOfWay));
    }

    public void UpdateLoop()
    {
        if (_currentRadius != _radius)
            Draw(float.Lerp(_radius, _currentRadius, MathF.Pow(1 - ShareOfWay, Runtime.Current.Time.Delta * StepsPerSecond)));
    }

    private void Draw(float radius)
    {
        _currentRadius = radius;
        _viewCreator.Transform.LocalScale = new Vector3(radius * 2, 1, radius * 2);
    }
}
