using System.Numerics;
using Engine.Rendering;

namespace Game.Screens.Widgets;

/// <summary>Places the models of previews in the world, so that no camera sees another preview's model, and pools their textures.</summary>
internal sealed class PreviewRigs
{
    private const float Distance = 25;

    /// <summary>Seconds for which an unused texture is kept, long enough for scrolling lists. Render textures need many times the memory of a picture.</summary>
    private const double SecondsToKeep = 5;

    /// <summary>Height of the models, far above everything that other cameras see.</summary>
    private const float Height = 1000;

    private readonly List<RenderTexture> _free = [];
    private readonly List<SceneObject> _rigs = [];

    /// <summary>Moves a rig to a free place, which it keeps until it is destroyed.</summary>
    public void Place(SceneObject rig)
    {
        var place = _rigs.FindIndex(static other => !other.Exists());
        if (place < 0)
        {
            place = _rigs.Count;
            _rigs.Add(rig);
        }

        _rigs[place] = rig;
        rig.Transform.Position = new Vector3(place * Distance, Height, 0);
    }

    public RenderTexture Borrow(int width, int height)
    {
        var index = _free.FindIndex(texture => texture.Width == width && texture.Height == height);
        if (index < 0)
            return new RenderTexture(width, height);

        var found = _free[index];
        _free.RemoveAt(index);
        return found;
    }

    public void Return(RenderTexture texture)
    {
        _free.Add(texture);
        LetGo(texture).Forget();
    }

    private async Task LetGo(RenderTexture texture)
    {
        await GameTask.Delay(SecondsToKeep, Clock.Unscaled);
        if (_free.Remove(texture))
            texture.DestroyNow();
    }
}
