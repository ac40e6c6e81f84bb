/*
 * Carries the settings of a band pattern from assets into a material. Two assets hold the shape
 * and the colours, and UIPattern holds the shader properties they go to. Apply switches the
 * pattern on and writes the settings, while SetOffset writes only the position, so it can be
 * repeated without the rest.
 */
using System.Numerics;
using Engine.Rendering;

namespace Game.Screens.Widgets;

/// <summary>The shape of a pattern of bands that moves over a sprite: their angle, width, distance and speed.</summary>
public partial class UIPatternShape : DataAsset
{
    /// <summary>The angle in degrees.</summary>
    [Field] public float Angle { get; private set; } = 120;
    [Field] public float Width { get; private set; } = 0.1f;
    [Field] public float Smoothness { get; private set; } = 0.1f;
    [Field] public float Frequency { get; private set; } = 0.9f;
    [Field] public float Speed { get; private set; } = 100;
}

/// <summary>The colours by which a sprite's own colours are multiplied, on the bands and between them.</summary>
public sealed partial class UIPatternColors : DataAsset
{
    [Field] public Color Foreground { get; private set; } = new(1.2f, 1.2f, 1.2f);
    [Field] public Color Background { get; private set; } = Color.White;
}

/// <summary>A pattern of the canvas shader.</summary>
internal sealed class UIPattern(string name, string keyword)
{
    /// <summary>
    /// The ids are looked up once per pattern, from its name: "Shine" gives _ShineFGColor here.
    /// </summary>
    private readonly int _foreground = ShaderProperty.ToId($"_{name}FGColor");
    private readonly int _background = ShaderProperty.ToId($"_{name}BGColor");
    private readonly int _cosSin = ShaderProperty.ToId($"_{name}CosSin");
    private readonly int _width = ShaderProperty.ToId($"_{name}Width");
    private readonly int _smoothness = ShaderProperty.ToId($"_{name}Smoothness");
    private readonly int _frequency = ShaderProperty.ToId($"_{name}Frequency");
    private readonly int _speed = ShaderProperty.ToId($"_{name}Speed");
    private readonly int _offset = ShaderProperty.ToId($"_{name}Offset");

    public void Apply(Material material, UIPatternShape? shape, UIPatternColors? colors)
    {
        // The keyword is switched on even if both assets are missing; the material then keeps the
        // values it already had for the settings that are not written.
        material.EnableKeyword(keyword);
        if (colors.Exists())
        {
            material.SetColor(_foreground, colors.Foreground);
            material.SetColor(_background, colors.Background);
        }

        if (!shape.Exists())
            return;

        var (sin, cos) = MathF.SinCos(shape.Angle * (MathF.PI / 180));
        // The reciprocals travel along with the cosine and sine. The default of 120 degrees gives
        // about (-0.5, 0.866, -2, 1.155).
        material.SetVector(_cosSin, new Vector4(cos, sin, 1 / cos, 1 / sin));
        material.SetFloat(_width, shape.Width);
        material.SetFloat(_smoothness, shape.Smoothness);
        material.SetFloat(_frequency, shape.Frequency);
        material.SetFloat(_speed, shape.Speed);
    }

    public void SetOffset(Material material, Vector2 offset) => material.SetVector(_offset, new Vector4(offset, 0, 0));
}
