using Engine.Rendering;

namespace Game.Platform.Objects;

/// <summary>Removes the renderers of its object, so that only colliders and logic remain.</summary>
public sealed class AutoRemoveRendererBehaviour : Behaviour
{
    protected override void Start()
    {
        foreach (var renderer in GetComponents<Renderer>())
            renderer.Destroy();
    }
}
