/*
 * Holds a light's settings and registers the light in the render system's list while its state is
 * on.
 */
namespace Engine.Rendering;

/// <summary>The sun: shines along its forward direction on everything.</summary>
public sealed partial class DirectionalLight : Component
{
    [Dependency] private partial RenderSystem Rendering { get; }

    [Field] public Color Color { get; set; } = Color.White;
    [Field] public float Intensity { get; set; } = 1;
    [Field] public bool CastsShadows { get; set; } = true;

    private protected override void OnStateChanged(bool on)
    {
        base.OnStateChanged(on);
        var lights = Rendering.Lights;
        // Without the removal, the list would still hold a light that is off.
        if (on)
            lights.Add(this);
        else
            lights.Remove(this);
    }
}
