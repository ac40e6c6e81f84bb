using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Cameras;

/// <summary>Tints the light across the screen, from white at one corner to warm at the other.</summary>
public sealed partial class LightingSettings : Behaviour
{
    [Dependency] private partial RenderSystem Rendering { get; }

    private const string FirstColor = "_SSGradientColor0";
    private const string SecondColor = "_SSGradientColor1";
    private const string Direction = "_SSGradientDirection";

    [Field] private Color _gradientColor0 = Color.White;

    /// <summary>Components above 1 brighten the light.</summary>
    [Field] private Color _gradientColor1 = new(1.321f, 1.207f, 1.129f);

    /// <summary>Direction towards the second colour in degrees: 0 is right, 90 is up.</summary>
    [Field] private float _gradientAngle = 131.78f;

    protected override void OnEnable() => SetGradientColors();

    /// <summary>Other cameras, such as those of menus, have their own light.</summary>
    protected override void OnDisable() => Rendering.Globals.SetVector(Direction, Vector4.Zero);

    private void SetGradientColors()
    {
        var (sin, cos) = MathF.SinCos(_gradientAngle * (MathF.PI / 180));
        Rendering.Globals.SetColor(FirstColor, _gradientColor0);
        Rendering.Globals.SetColor(SecondColor, _gradientColor1);
        Rendering.Globals.SetVector(Direction, new Vector4(cos, sin, 0, 0));
    }
}
