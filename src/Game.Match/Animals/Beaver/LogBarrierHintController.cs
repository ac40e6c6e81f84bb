using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Animals;

/// <summary>Transparent preview of a log.</summary>
public sealed partial class LogBarrierHintController : Behaviour
{
    private const float Opacity = 0.55f;

    /// <summary>Seconds in which the preview covers half of its way.</summary>
    private const float SecondsToHalve = 1 / 60f;

    [Field] private SceneObject _barrier = null!;
    [Field] private SceneObject _wall = null!;

    private Transform? _beaver;
    private Vector3 _position;
    private Vector3 _shownPosition;
    private Quaternion _rotation;

    private Vector3 Origin => _beaver.Exists() ? _beaver.Position : Vector3.Zero;

    public void Show(LogBarrierState state)
    {
        _barrier.SetActive(state == LogBarrierState.Barrier);
        _wall.SetActive(state == LogBarrierState.Wall);
    }

    /// <summary>Glides to another pose.</summary>
    /// <param name="beaver">The place of the beaver with whom the log moves; null for a log that stands already.</param>
    /// <param name="position">The position, relative to the beaver if there is one.</param>
    /// <param name="rotation">The rotation.</param>
    public void MoveTo(Transform? beaver, Vector3 position, Quaternion rotation)
    {
        (_beaver, _position, _rotation) = (beaver, position, rotation);
        _shownPosition = Transform.Position - Origin;
    }

    protected override void Awake()
    {
        var pale = new MaterialPropertyBlock();
        pale.SetFloat(ShaderProperty.Opacity, Opacity);
        foreach (var renderer in GetComponentsInChildren<Renderer>(includeInactive: true))
            renderer.SetPropertyBlock(pale);
    }

    protected override void LateUpdate()
    {
        var share = 1 - MathF.Pow(0.5f, Runtime.Current.Time.Delta / SecondsToHalve);
        _shownPosition = Vector3.Lerp(_shownPosition, _position, share);
        Transform.SetPose(Origin + _shownPosition, Quaternion.Slerp(Transform.Rotation, _rotation, share));
    }
}
