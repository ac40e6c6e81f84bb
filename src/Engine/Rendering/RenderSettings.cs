namespace Engine.Rendering;

/// <summary>Settings of light and quality that all cameras of a runtime share.</summary>
public sealed class RenderSettings
{
    private const int DetailAtLowQuality = 100;

    private int _maximumShaderDetail = int.MaxValue;
    private GraphicsQuality _quality = GraphicsQuality.High;

    /// <summary>The quality in use: the requested one, or a lower one on a slow device, unless the player has chosen it.</summary>
    public GraphicsQuality Quality
    {
        get => IsQualityChosen || _quality < BestInTime ? _quality : BestInTime;
        set => _quality = value;
    }

    /// <summary>Whether the player has chosen the quality, which then also applies on slow devices.</summary>
    public bool IsQualityChosen { get; set; }

    /// <summary>The best quality at which the device keeps its frame rate.</summary>
    public GraphicsQuality BestInTime { get; set; } = GraphicsQuality.High;

    /// <summary>Shader passes with a higher level of detail are skipped; at the lowest quality the limit is at most 100.</summary>
    public int MaximumShaderDetail
    {
        get => Quality == GraphicsQuality.Low && !HasExactOutlines ? Math.Min(DetailAtLowQuality, _maximumShaderDetail) : _maximumShaderDetail;
        set => _maximumShaderDetail = value;
    }

    public bool Shadows { get; set; } = true;

    /// <summary>
    /// The resolution of cameras that show the world, as a share of the screen's width and height; canvases always use the full resolution.
    /// </summary>
    public float RenderScale { get; set; } = 1;

    /// <summary>The distance from the camera's focus up to which shadows are drawn, in world units.</summary>
    public float ShadowDistance { get; set; } = 60;

    /// <summary>The colour by which a surface's own colour is multiplied in the shadow.</summary>
    public Color ShadowColor { get; set; } = new(0.62f, 0.64f, 0.86f);

    /// <summary>Width of outlines in world units, for objects at scale 1.</summary>
    public float OutlineWidth { get; set; } = 0.016f;

    /// <summary>
    /// Whether outlines are drawn at any quality and with their exact width. Otherwise their width is limited on the screen, so that they
    /// neither vanish in the distance nor become heavy nearby.
    /// </summary>
    public bool HasExactOutlines { get; set; }

    /// <summary>The direction towards the light while no scene contains a light.</summary>
    public System.Numerics.Vector3 DefaultLight { get; set; } = System.Numerics.Vector3.Normalize(new(-0.5f, 1, -0.45f));
}
