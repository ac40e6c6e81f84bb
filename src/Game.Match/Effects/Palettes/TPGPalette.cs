namespace Game.Match.Effects;

/// <summary>The colour that a palette grows from, and how far its others lie from it.</summary>
public sealed partial class TPGPalette : DataAsset
{
    [Field] public Color MainColor { get; private set; } = Color.Black;

    /// <summary>Degrees on the colour wheel between the colour and its neighbours.</summary>
    [Field] public float Angle { get; private set; } = 30;

    /// <summary>How much darker and lighter each shade is than the next.</summary>
    [Field] public float ValueRange { get; private set; } = 0.2f;

    /// <summary>How much paler or stronger each shade is than the next.</summary>
    [Field] public float SaturationRange { get; private set; } = 0.2f;
}
