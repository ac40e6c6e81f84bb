using System.Numerics;
using Engine.Rendering;

namespace Game.Screens.Widgets;

/// <summary>Gives live previews their places in the world, so that none sees another's model, and lends them textures.</summary>
internal sealed class PreviewRigs
{
    private const int MaxSimultaneousCharCount = 40;
    private const float Distance = 25;
    private const int MostFree = 12;

    /// <summary>High above everything that other cameras look at.</summary>
    private const float Height = 1000;

    private readonly List<RenderTexture> _free = [];
    private int _counter;

    public Vector3 NextPlace() => new(_counter++ % MaxSimultaneousCharCount * Distance, Height, 0);

    public RenderTexture Borrow(int width, int height)
    {
        var index = _free.FindIndex(texture => texture.Width == width && texture.Height == height);
        if (index < 0)
            return new RenderTexture(width, height);

        var found = _free[index];
        _free.RemoveAt(index);
        return found;
    }

    /// <summary>Sizes change with the window; those that nobody asked for again go.</summary>
    public void Return(RenderTexture texture)
    {
        _free.Add(texture);
        if (_free.Count > MostFree)
        {
            _free[0].DestroyNow();
            _free.RemoveAt(0);
        }
    }
}
