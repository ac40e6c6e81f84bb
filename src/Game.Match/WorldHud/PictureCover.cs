using Game.Platform.Collections;

namespace Game.Match.WorldHud;

/// <summary>The parts of a match's picture that controls and news take, behind which nothing else can be read.</summary>
public sealed class PictureCover
{
    private readonly List<Rect> _areas = [];

    /// <summary>As shares of the picture, from its lower left corner.</summary>
    public IReadOnlyList<Rect> Areas => _areas;

    public void Set(List<Rect> areas)
    {
        _areas.Clear();
        _areas.AddRange(areas);
    }

    public bool Hides(Rect area)
    {
        foreach (var covered in _areas)
        {
            if (covered.Overlaps(area))
                return true;
        }

        return false;
    }
}
