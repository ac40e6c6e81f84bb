using System.Numerics;

namespace Engine.Ui;

/// <summary>Outline, shadow and gradient of a text; widths and offsets are fractions of the letter size.</summary>
public sealed partial record TextLook
{
    [Field] public Color Outline { get; set; } = Color.Clear;
    [Field] public float OutlineWidth { get; set; }
    [Field] public Color Shadow { get; set; } = Color.Clear;
    [Field] public Vector2 ShadowOffset { get; set; } = new(0, -0.08f);

    /// <summary>How blurred the shadow is, from 0 to 1.</summary>
    [Field] public float ShadowSoftness { get; set; }

    /// <summary>Multiplies the colour towards the foot of each letter.</summary>
    [Field] public Color Foot { get; set; } = Color.White;
}
