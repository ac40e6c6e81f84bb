using System.Numerics;

namespace Engine.Ui;

/// <summary>Outline, shadow and gradient of a text; widths and offsets are shares of the font size.</summary>
public sealed partial class TextLook : DataAsset
{
    /// <summary>The colour of the letters, multiplied with that of the text.</summary>
    [Field] public Color Face { get; set; } = Color.White;

    /// <summary>Additional thickness of the letters. It does not apply to Chinese characters, whose gaps would close.</summary>
    [Field] public float Weight { get; set; }
    [Field] public Color Outline { get; set; } = Color.Clear;
    [Field] public float OutlineWidth { get; set; }
    [Field] public Color Shadow { get; set; } = Color.Clear;
    [Field] public Vector2 ShadowOffset { get; set; } = new(0, -0.08f);

    /// <summary>Blur of the shadow, from 0 to 1.</summary>
    [Field] public float ShadowSoftness { get; set; }

    /// <summary>The colour at the bottom of each letter; if transparent, there is no gradient.</summary>
    [Field] public Color Foot { get; set; } = Color.Clear;

    internal bool HasOutline => Outline.A > 0 && OutlineWidth > 0;
}
