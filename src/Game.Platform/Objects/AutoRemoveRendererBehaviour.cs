using Engine.Rendering;

namespace Game.Platform.Objects;

/// <summary>Takes away what shows its object, so that only colliders and logic stay.</summary>
public sealed class AutoRemoveRendererBehaviour : Behaviour
{
    protected override void Start()
    {
        foreach (var renderer in GetComponents<Renderer>())
            renderer.Destroy();
    }
}
