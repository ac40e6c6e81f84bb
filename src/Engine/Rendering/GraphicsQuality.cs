namespace Engine.Rendering;

/// <summary>How much a picture may cost.</summary>
public enum GraphicsQuality
{
    /// <summary>No shadows, outlines or smoothed edges.</summary>
    Low,

    /// <summary>A smaller shadow map with hard edges, outlines.</summary>
    Medium,

    /// <summary>Soft shadows, outlines, smoothed edges.</summary>
    High,
}
