using Engine.Desktop;
using Engine.Rendering;

namespace Thicket.Views;

/// <summary>A sheet of moments, with a row for each event and a column for each time.</summary>
internal sealed class FilmStrip(IRenderDevice device, int columns, int rows, int tileWidth, int tileHeight)
{
    private const double FrameSeconds = 1 / 60.0;
    private const int FilmWidth = 1280;

    private readonly RenderTexture _film = new(FilmWidth, 720);
    private readonly byte[] _sheet = new byte[tileWidth * columns * tileHeight * rows * 4];

    /// <summary>Advances by a frame, and keeps a part of the picture unless the column is below 0.</summary>
    /// <param name="left">Left edge of the part in pixels.</param>
    /// <param name="bottom">Lower edge of the part in pixels.</param>
    public void Frame(int column, int row, int left, int bottom)
    {
        var isShown = column >= 0 && Camera.Main.Exists();
        if (isShown)
            Camera.Main!.TargetTexture = _film;

        ((SkippingClock)Runtime.Current.Options.RealClock).Stop();

        // Frames that the sheet does not show are not drawn, because drawing takes long.
        Runtime.Current.Set(isShown ? device : new NullRenderDevice());
        ViewTime.Pass(FrameSeconds);
        if (!isShown)
            return;

        var pixels = device.ReadPixels(_film);
        for (var y = 0; y < tileHeight; y++)
        {
            pixels.AsSpan(((bottom + y) * FilmWidth + left) * 4, tileWidth * 4)
                .CopyTo(_sheet.AsSpan((((rows - 1 - row) * tileHeight + y) * columns + column) * tileWidth * 4));
        }
    }

    public void Save(string file) => Screenshot.Save(_sheet, tileWidth * columns, tileHeight * rows, file);
}
