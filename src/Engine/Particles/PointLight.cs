namespace Engine.Particles;

/// <summary>A lamp as particles carry it: its glow lies over what is around it.</summary>
public sealed partial class PointLight : Component
{
    [Field] public Color Color { get; set; } = Color.White;
    [Field] public float Intensity { get; set; } = 1;
    [Field] public float Range { get; set; } = 3;
}
