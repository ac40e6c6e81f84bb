namespace Engine.Rendering;

/// <summary>Named positions in the rendering order; everything above <see cref="LastOpaque"/> is drawn back to front.</summary>
public static class RenderQueue
{
    public const int Background = 1000;
    public const int Geometry = 2000;
    public const int LastOpaque = 2500;
    public const int Transparent = 3000;
    public const int Overlay = 4000;
}
