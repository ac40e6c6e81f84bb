using Engine;
using Engine.Desktop;
using Engine.Rendering;
using Engine.Ui;

namespace Thicket.Views;

/// <summary>Places pictures of the same part of the screen side by side in one file.</summary>
/// <param name="columns">Number of pictures in a row.</param>
/// <param name="rows">Number of rows.</param>
/// <param name="width">Width of a picture in pixels.</param>
/// <param name="height">Height of a picture in pixels.</param>
internal sealed class ContactSheet(int columns, int rows, int width, int height)
{
    private const double FrameSeconds = 1 / 60.0;

    private readonly byte[] _sheet = new byte[columns * width * rows * height * 4];
    private int _count;

    /// <summary>Creates a sheet for pictures of the whole screen.</summary>
    public ContactSheet(int columns, int rows)
        : this(columns, rows, (int)Runtime.Current.Get<Screen>().Size.X, (int)Runtime.Current.Get<Screen>().Size.Y)
    {
    }

    /// <summary>Whether all places of the sheet are taken.</summary>
    public bool IsFull => _count == columns * rows;

    /// <summary>Advances by a frame. Frames that the sheet does not show are not drawn, because drawing takes long.</summary>
    public static void Pass(IRenderDevice device, bool isDrawn)
    {
        Runtime.Current.Set(isDrawn ? device : new NullRenderDevice());
        ViewTime.Pass(FrameSeconds);
    }

    /// <summary>Adds a part of the last drawn frame.</summary>
    /// <param name="device">The device that drew the frame.</param>
    /// <param name="left">Left edge of the part in pixels, from the middle of the screen.</param>
    /// <param name="bottom">Lower edge of the part in pixels, from the lower edge of the screen.</param>
    /// <param name="column">Column in the sheet, from the left.</param>
    /// <param name="row">Row in the sheet, from the top.</param>
    public void Add(IRenderDevice device, int left, int bottom, int column, int row)
    {
        var pixels = device.ReadPixels(null);
        var screenWidth = (int)Runtime.Current.Get<Screen>().Size.X;
        for (var y = 0; y < height; y++)
        {
            pixels.AsSpan(((bottom + y) * screenWidth + screenWidth / 2 + left) * 4, width * 4)
                .CopyTo(_sheet.AsSpan((((rows - 1 - row) * height + y) * columns + column) * width * 4));
        }
    }

    /// <summary>Advances through these frames and adds the whole screen at each, row by row from the left.</summary>
    /// <param name="device">The device that draws the frames.</param>
    /// <param name="frames">Numbers of the frames to show, in ascending order. 0 is the next frame.</param>
    public void Follow(IRenderDevice device, params ReadOnlySpan<int> frames)
    {
        for (var frame = 0; frame <= frames[^1]; frame++)
        {
            var isShown = !IsFull && frames.Contains(frame);
            if (isShown)
            {
                // Redraws the models, which have no pictures yet if they appeared in a frame that was not drawn.
                foreach (var image in Runtime.Current.Scenes.FindAll<Image>())
                    image.SetMeshDirty();
            }

            Pass(device, isShown);
            if (isShown)
                Add(device, -width / 2, 0, _count % columns, _count++ / columns);
        }
    }

    public void Save(string file) => Screenshot.Save(_sheet, columns * width, rows * height, file);
}
