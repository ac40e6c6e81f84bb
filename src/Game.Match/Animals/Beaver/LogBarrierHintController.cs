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

    private Vector3 _position;
    private Quaternion _rotation;

    public void Show(LogBarrierState state)
    {
        _barrier.SetActive(state == LogBarrierState.Barrier);
        _wall.SetActive(state == LogBarrierState.Wall);
    }

    /// <summary>Glides to another pose.</summary>
    public void MoveTo(Vector3 position, Quaternion rotation) => (_position, _rotation) = (position, rotation);

    protected override void Awake()
    {
        var pale = new MaterialPropertyBlock();
        pale.SetFloat(ShaderProperty.Opacity, Opacity);
        foreach (var renderer in GetComponentsInChildren<Renderer>(includeInactive: true))
            renderer.SetPropertyBlock(pale);
    }

    protected override void Update()
    {
        var share = 1 - MathF.Pow(0.5f, Runtime.Current.Time.Delta / SecondsToHalve);
        Transform.SetPose(Vector3.Lerp(Transform.Position, _position, share), Quaternion.Slerp(Transform.Rotation, _rotation, share));
    }
}
