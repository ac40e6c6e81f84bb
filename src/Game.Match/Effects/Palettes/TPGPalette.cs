namespace Game.Match.Effects;

/// <summary>Main colour of a palette, and the steps to its other colours.</summary>
public sealed partial class TPGPalette : DataAsset
{
    [Field] public Color MainColor { get; private set; } = Color.Black;

    /// <summary>Degrees on the colour wheel from the main colour to its neighbours.</summary>
    [Field] public float Angle { get; private set; } = 30;

    /// <summary>Difference in brightness between neighbouring shades.</summary>
    [Field] public float ValueRange { get; private set; } = 0.2f;

    /// <summary>Difference in saturation between neighbouring shades.</summary>
    [Field] public float SaturationRange { get; private set; } = 0.2f;
}
