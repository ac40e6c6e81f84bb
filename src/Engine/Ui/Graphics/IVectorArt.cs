namespace Engine.Ui;

/// <summary>Turns vector pictures into sprites.</summary>
public interface IVectorArt
{
    /// <summary>Draws an SVG text with a pixel for each of its units, and at least so many along its longer side.</summary>
    Sprite Draw(string svg, int pixels);

    /// <summary>Draws the same on another core.</summary>
    /// <returns>What makes the sprite of it, on the main thread and at once.</returns>
    Task<Func<Sprite?>> DrawAhead(string svg, int pixels) => Task.FromResult<Func<Sprite?>>(() => Draw(svg, pixels));

    /// <summary>Does something during which many pictures may be wanted. They have their textures at once, and their pixels in the end, for which all cores work together.</summary>
    void DrawTogether(Action action);
}
