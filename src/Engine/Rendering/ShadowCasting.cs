namespace Engine.Rendering;

/// <summary>Whether a renderer casts a shadow, and whether it is visible itself.</summary>
public enum ShadowCasting
{
    Off,
    On,
    ShadowsOnly,
}
