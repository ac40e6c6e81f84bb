using System.Numerics;

namespace Engine.Ui;

/// <summary>Outline, shadow and gradient of a text; widths and offsets are fractions of the letter size.</summary>
public sealed partial class TextLook : DataAsset
{
    /// <summary>The letters' colour, multiplied with that of the text.</summary>
    [Field] public Color Face { get; set; } = Color.White;

    /// <summary>Thickens the strokes of letters, but not of Chinese characters, whose gaps would close.</summary>
    [Field] public float Weight { get; set; }
    [Field] public Color Outline { get; set; } = Color.Clear;
    [Field] public float OutlineWidth { get; set; }
    [Field] public Color Shadow { get; set; } = Color.Clear;
    [Field] public Vector2 ShadowOffset { get; set; } = new(0, -0.08f);

    /// <summary>How blurred the shadow is, from 0 to 1.</summary>
    [Field] public float ShadowSoftness { get; set; }

    /// <summary>What the colour turns into towards the foot of each letter; none keeps it.</summary>
    [Field] public Color Foot { get; set; } = Color.Clear;

    internal bool HasOutline => Outline.A > 0 && OutlineWidth > 0;
}
