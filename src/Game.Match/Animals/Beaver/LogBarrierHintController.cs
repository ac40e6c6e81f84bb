using Engine.Rendering;

namespace Game.Match.Animals;

/// <summary>Transparent preview of a log.</summary>
public sealed partial class LogBarrierHintController : Behaviour
{
    private const float Opacity = 0.55f;

    [Field] private SceneObject _barrier = null!;
    [Field] private SceneObject _wall = null!;

    public void Show(LogBarrierState state)
    {
        _barrier.SetActive(state == LogBarrierState.Barrier);
        _wall.SetActive(state == LogBarrierState.Wall);
    }

    protected override void Awake()
    {
        var pale = new MaterialPropertyBlock();
        pale.SetFloat(ShaderProperty.Opacity, Opacity);
        foreach (var renderer in GetComponentsInChildren<Renderer>(includeInactive: true))
            renderer.SetPropertyBlock(pale);
    }
}
