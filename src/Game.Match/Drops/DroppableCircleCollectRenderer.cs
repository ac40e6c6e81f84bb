using Engine.Rendering;

namespace Game.Match.Drops;

/// <summary>A ring on the ground that fills while the player does something that takes time.</summary>
public sealed partial class DroppableCircleCollectRenderer : Behaviour
{
    private static readonly int FillColorAtStart = ShaderProperty.ToId("_FillColorAtStart");
    private static readonly int FillColorAtEnd = ShaderProperty.ToId("_FillColorAtEnd");
    private static readonly int FillPercentage = ShaderProperty.ToId("_FillPercentage");
    private static readonly int Background = ShaderProperty.ToId("_BGColor");

    [Field] private Renderer _circleRenderer = null!;

    public Renderer CircleRenderer => _circleRenderer;

    public void SetVisible(bool visible) => SceneObject.SetActive(visible);

    public void SetPlaneActive(bool active) => _circleRenderer.SceneObject.SetActive(active);

    public void SetRadius(float radius) => Transform.LocalScale = new(2 * radius);

    public void SetPercentage(Color color, float percentage)
    {
        var ring = _circleRenderer.Material!;
        ring.SetColor(FillColorAtStart, color);
        ring.SetColor(FillColorAtEnd, color);
        ring.SetFloat(FillPercentage, Math.Clamp(percentage, 0, 1));
    }

    public void SetBgColor(Color color) => _circleRenderer.Material!.SetColor(Background, color);

    protected override void Awake() => SetVisible(false);
}
