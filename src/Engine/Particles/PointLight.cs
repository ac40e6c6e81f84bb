namespace Engine.Particles;

/// <summary>A light that particles can carry, drawn as a glow over its surroundings.</summary>
public sealed partial class PointLight : Component
{
    [Field] public Color Color { get; set; } = Color.White;
    [Field] public float Intensity { get; set; } = 1;
    [Field] public float Range { get; set; } = 3;
}
