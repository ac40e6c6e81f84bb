using System.Numerics;

namespace Engine.Ui;

/// <summary>The layers of a panel from back to front: shadow, outline, lip, face and gloss.</summary>
public sealed partial class PanelLook : DataAsset
{
    [Field] public float Radius { get; set; } = 32;

    /// <summary>The face's colour at the top, and the colour into which it changes towards the bottom.</summary>
    [Field] public Color Face { get; set; } = Color.White;
    [Field] public Color Foot { get; set; } = Color.Clear;
    [Field] public Color Outline { get; set; } = Color.Clear;
    [Field] public float OutlineWidth { get; set; }

    /// <summary>The thick lower edge that makes a panel look solid.</summary>
    [Field] public Color Lip { get; set; } = Color.Clear;
    [Field] public float LipHeight { get; set; }

    /// <summary>A thin bright rim inside the face.</summary>
    [Field] public Color Rim { get; set; } = Color.Clear;
    [Field] public float RimWidth { get; set; }

    /// <summary>A bright streak below the upper edge.</summary>
    [Field] public Color Gloss { get; set; } = Color.Clear;
    [Field] public Color Shadow { get; set; } = Color.Clear;
    [Field] public Vector2 ShadowOffset { get; set; } = new(0, -8);
    [Field] public float ShadowSoftness { get; set; }
}
