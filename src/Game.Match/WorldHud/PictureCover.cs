using Game.Platform.Collections;

namespace Game.Match.WorldHud;

/// <summary>The parts of a match's picture that controls and news take, behind which nothing else can be read.</summary>
public sealed class PictureCover
{
    private readonly List<Rect> _areas = [];

    /// <summary>As shares of the picture, from its lower left corner.</summary>
    public IReadOnlyList<Rect> Areas => _areas;

    /// <summary>Where opponents stand who can fight, as far as the player sees them: nothing that he reads shall lie there for long.</summary>
    public List<Rect> Opponents { get; } = [];

    public void Set(List<Rect> areas)
    {
        _areas.Clear();
        _areas.AddRange(areas);
    }

    public bool Hides(Rect area) => IsAny(_areas, area);

    public bool HasOpponent(Rect area) => IsAny(Opponents, area);

    /// <summary>An area lies over one of these places.</summary>
    public static bool IsAny(List<Rect> places, Rect area)
    {
        foreach (var place in places)
        {
            if (place.Overlaps(area))
                return true;
        }

        return false;
    }
}
