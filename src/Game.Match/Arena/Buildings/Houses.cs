using System.Numerics;

namespace Game.Match.Arena;

/// <summary>Knows every house of the arena.</summary>
internal sealed class Houses
{
    private readonly List<BuildingController> _all = [];

    /// <summary>How often a house has come or gone.</summary>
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

    /// <summary>The house that stands over a place.</summary>
    public BuildingController? Find(Vector3 place) => _all.Find(house => house.Contains(place));
}
