using Engine;
using Engine.Desktop;
using Engine.Rendering;
using Engine.Ui;

namespace Thicket.Views;

/// <summary>Pictures of the same part of the screen, side by side in one file.</summary>
/// <param name="columns">How many stand side by side.</param>
/// <param name="rows">How many stand below each other.</param>
/// <param name="width">Of each, in pixels.</param>
/// <param name="height">Of each, in pixels.</param>
internal sealed class ContactSheet(int columns, int rows, int width, int height)
{
    private const double FrameSeconds = 1 / 60.0;

    private readonly byte[] _sheet = new byte[columns * width * rows * height * 4];
    private int _count;

    /// <summary>For pictures of the whole screen.</summary>
    public ContactSheet(int columns, int rows)
        : this(columns, rows, (int)Runtime.Current.Get<Screen>().Size.X, (int)Runtime.Current.Get<Screen>().Size.Y)
    {
    }

    /// <summary>There is no room for another moment.</summary>
    public bool IsFull => _count == columns * rows;

    /// <summary>Lets a frame pass. Pictures that nobody looks at take long, so they are not drawn.</summary>
    public static void Pass(IRenderDevice device, bool isDrawn)
    {
        Runtime.Current.Set(isDrawn ? device : new NullRenderDevice());
        ViewTime.Pass(FrameSeconds);
    }

    /// <summary>Adds a part of what was drawn last.</summary>
    /// <param name="device">What drew it.</param>
    /// <param name="left">Where the part begins, from the middle of the screen.</param>
    /// <param name="bottom">Where it begins, from the lower edge of the screen.</param>
    /// <param name="column">From the left.</param>
    /// <param name="row">From the top.</param>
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

    /// <summary>Lets time pass, and adds the whole screen as it is in these frames, in rows from the left.</summary>
    /// <param name="device">What draws them.</param>
    /// <param name="frames">Counted from now on, 0 the next one.</param>
    public void Follow(IRenderDevice device, params ReadOnlySpan<int> frames)
    {
        for (var frame = 0; frame <= frames[^1]; frame++)
        {
            var isShown = !IsFull && frames.Contains(frame);
            if (isShown)
            {
                // Models have no pictures yet if they were first seen while nothing was drawn.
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
