using Engine.Desktop;
using Engine.Rendering;

namespace Thicket.Views;

/// <summary>A picture of many moments: a row for each thing that happens, a column for each time.</summary>
internal sealed class FilmStrip(IRenderDevice device, int columns, int rows, int tileWidth, int tileHeight)
{
    private const double FrameSeconds = 1 / 60.0;
    private const int FilmWidth = 1280;

    private readonly RenderTexture _film = new(FilmWidth, 720);
    private readonly byte[] _sheet = new byte[tileWidth * columns * tileHeight * rows * 4];

    /// <summary>Lets a frame pass and keeps what the camera sees of it, unless the column is below 0.</summary>
    /// <param name="left">Where in the frame the tile begins.</param>
    /// <param name="bottom">The same from below.</param>
    public void Frame(int column, int row, int left, int bottom)
    {
        var isShown = column >= 0 && Camera.Main.Exists();
        if (isShown)
            Camera.Main!.TargetTexture = _film;

        ((SkippingClock)Runtime.Current.Options.RealClock).Stop();

        // Pictures that nobody looks at take long.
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
