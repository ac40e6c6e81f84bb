namespace Engine.Rendering;

/// <summary>Whether a renderer throws a shadow, and whether it shows itself.</summary>
public enum ShadowCasting
{
    Off,
    On,
    ShadowsOnly,
}
