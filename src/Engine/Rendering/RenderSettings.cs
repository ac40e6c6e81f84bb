namespace Engine.Rendering;

/// <summary>What light and quality all cameras of a runtime share.</summary>
public sealed class RenderSettings
{
    private const int DetailAtLowQuality = 100;

    private int _maximumShaderDetail = int.MaxValue;
    private GraphicsQuality _quality = GraphicsQuality.High;

    /// <summary>How well everything is drawn: as somebody wants it, or worse where the machine cannot keep up and nobody insists.</summary>
    public GraphicsQuality Quality
    {
        get => IsQualityChosen || _quality < BestInTime ? _quality : BestInTime;
        set => _quality = value;
    }

    /// <summary>The player has chosen the quality, and gets it on slow machines, too.</summary>
    public bool IsQualityChosen { get; set; }

    /// <summary>The best that the machine can draw in time.</summary>
    public GraphicsQuality BestInTime { get; set; } = GraphicsQuality.High;

    /// <summary>Passes of shaders that ask for a higher level of detail are left out; the lowest quality allows 100 at most.</summary>
    public int MaximumShaderDetail
    {
        get => Quality == GraphicsQuality.Low && !HasExactOutlines ? Math.Min(DetailAtLowQuality, _maximumShaderDetail) : _maximumShaderDetail;
        set => _maximumShaderDetail = value;
    }

    public bool Shadows { get; set; } = true;

    /// <summary>The share of the screen's pixels, along each side, that views of the world are drawn with; canvases always get all.</summary>
    public float RenderScale { get; set; } = 1;

    /// <summary>How far from the camera's focus shadows reach, in world units.</summary>
    public float ShadowDistance { get; set; } = 60;

    /// <summary>What a surface's own colour is multiplied by where no light reaches it.</summary>
    public Color ShadowColor { get; set; } = new(0.62f, 0.64f, 0.86f);

    /// <summary>Width of outlines in world units on things at their full size.</summary>
    public float OutlineWidth { get; set; } = 0.016f;

    /// <summary>Outlines are there at any quality, and have their width however few or many pixels that is; else they are neither lost in the distance nor heavy nearby.</summary>
    public bool HasExactOutlines { get; set; }

    /// <summary>The direction towards the light while no light stands in the scenes.</summary>
    public System.Numerics.Vector3 DefaultLight { get; set; } = System.Numerics.Vector3.Normalize(new(-0.5f, 1, -0.45f));
}
