namespace Engine.Rendering;

/// <summary>The level of graphics quality, which decides how much time rendering takes.</summary>
public enum GraphicsQuality
{
    /// <summary>No shadows, outlines or anti-aliasing.</summary>
    Low,

    /// <summary>Outlines, and hard shadows from a smaller shadow map.</summary>
    Medium,

    /// <summary>Soft shadows, outlines and anti-aliasing.</summary>
    High,
}
