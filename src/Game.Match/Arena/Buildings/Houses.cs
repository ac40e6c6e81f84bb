using System.Numerics;

namespace Game.Match.Arena;

/// <summary>All houses of the arena.</summary>
internal sealed class Houses
{
    private readonly List<BuildingController> _all = [];

    /// <summary>Counts the houses that were added or removed, so that callers can cache results.</summary>
    public int Changes { get; private set; }

    public void Add(BuildingController house)
    {
        _all.Add(house);
        Changes++;
    }

    public void Remove(BuildingController house)
    {
        _all.Remove(house);
        Changes++;
    }

    /// <summary>Returns the house above a place.</summary>
    public BuildingController? Find(Vector3 place) => _all.Find(house => house.Contains(place));
}
