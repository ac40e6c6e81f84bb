/*
 * Drives a ring through its material's shader properties and its scale. The object hides itself on
 * Awake, so a caller has to show it with SetVisible before the radius, colours and progress can be
 * seen.
 */
using Engine.Rendering;

namespace Game.Match.Drops;

/// <summary>Progress ring on the ground, for example while an item is picked up.</summary>
public sealed partial class DroppableCircleCollectRenderer : Behaviour
{
    private static readonly int FillColorAtStart = ShaderProperty.ToId("_FillColorAtStart");
    private static readonly int FillColorAtEnd = ShaderProperty.ToId("_FillColorAtEnd");
    private static readonly int FillPercentage = ShaderProperty.ToId("_FillPercentage");
    private static readonly int Background = ShaderProperty.ToId("_BGColor");

    [Field] public Renderer CircleRenderer { get; private set; } = null!;

    public void SetVisible(bool visible) => SceneObject.SetActive(visible);

    /// <summary>
    /// Switches only the ring's own object, while SetVisible switches the object that carries this
    /// behaviour.
    /// </summary>
    public void SetPlaneActive(bool active) => CircleRenderer.SceneObject.SetActive(active);

    /// <summary>
    /// Scale follows the diameter: a radius of 1.5 gives a scale of 3.
    /// </summary>
    public void SetRadius(float radius) => Transform.LocalScale = new(2 * radius);

    public void SetPercentage(Color color, float percentage)
    {
        var ring = CircleRenderer.Material!;
        ring.SetColor(FillColorAtStart, color);
        ring.SetColor(FillColorAtEnd, color);
        // Progress is a share from 0 to 1, so 1.2 shows as a full ring.
        ring.SetFloat(FillPercentage, Math.Clamp(percentage, 0, 1));
    }

    public void SetBgColor(Color color) => CircleRenderer.Material!.SetColor(Background, color);

    protected override void Awake() => SetVisible(false);
}
