namespace Engine.Ui;

/// <summary>Renders vector pictures as sprites.</summary>
public interface IVectorArt
{
    /// <summary>Renders an SVG text with one pixel per unit, and with at least the given number of pixels along its longer side.</summary>
    Sprite Draw(string svg, int pixels);

    /// <summary>Renders an SVG text on another thread.</summary>
    /// <returns>A function that quickly creates the sprite on the main thread.</returns>
    Task<Func<Sprite?>> DrawAhead(string svg, int pixels) => Task.FromResult<Func<Sprite?>>(() => Draw(svg, pixels));

    /// <summary>
    /// Runs an action during which many pictures may be requested. Their textures exist at once, and their pixels are rendered afterwards
    /// on all cores together.
    /// </summary>
    void DrawTogether(Action action);
}
