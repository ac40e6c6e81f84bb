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
    private readonly List<bool> _places = [];

    /// <summary>Moves a rig to a free place, and returns its number. The place stays taken until <see cref="Leave"/>.</summary>
    public int Place(SceneObject rig)
    {
        var place = _places.IndexOf(false);
        if (place < 0)
        {
            place = _places.Count;
            _places.Add(true);
        }

        _places[place] = true;
        rig.Transform.Position = new Vector3(place * Distance, Height, 0);
        return place;
    }

    public void Leave(int place) => _places[place] = false;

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
