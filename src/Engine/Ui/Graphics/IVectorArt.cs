namespace Engine.Ui;

/// <summary>Turns vector pictures into sprites of a shared texture.</summary>
public interface IVectorArt
{
    /// <summary>Draws an SVG text so that its longer side has the given number of pixels.</summary>
    Sprite Draw(string svg, int pixels);
}
