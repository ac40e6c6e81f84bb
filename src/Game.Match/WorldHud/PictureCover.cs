using Game.Platform.Collections;

namespace Game.Match.WorldHud;

/// <summary>The parts of a match's picture that controls and news cover, so that nothing behind them is legible.</summary>
public sealed class PictureCover
{
    private readonly List<Rect> _areas = [];

    /// <summary>The covered areas in shares of the picture, from its lower left corner.</summary>
    public IReadOnlyList<Rect> Areas => _areas;

    /// <summary>The areas of visible opponents who can fight. No text should cover them for long.</summary>
    public List<Rect> Opponents { get; } = [];

    public void Set(List<Rect> areas)
    {
        _areas.Clear();
        _areas.AddRange(areas);
    }

    public bool Hides(Rect area) => IsAny(_areas, area);

    public bool HasOpponent(Rect area) => IsAny(Opponents, area);

    /// <summary>Whether an area overlaps any of some places.</summary>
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
