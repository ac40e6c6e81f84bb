/*
 * Server and client each keep such lists. The server compares present positions with them in
 * Update, and a client applies the received changes with Take, which Update also uses, so both
 * store a change in the same way.
 */
using System.Numerics;

namespace Game.Match.Arena;

/// <summary>The landing positions that clients know, by index. Finds the changes to send.</summary>
internal sealed class LandingMarkers
{
    private const float DistanceTolerance = 1;

    private readonly List<LandingPositionData> _known = [];

    public LandingPositionData[] All => [.. _known];

    public byte[] AllIndexes => [.. Enumerable.Range(0, _known.Count).Select(static index => (byte)index)];

    /// <summary>Stores the present positions and returns those that have changed.</summary>
    public (byte[] Indexes, LandingPositionData[] Positions) Update(IEnumerable<LandingPositionData> current)
    {
        // Indexes travel as bytes, hence the limit of 256 markers. ToArray is needed before Take
        // changes the list that the filter reads.
        var changed = current.Index().Take(byte.MaxValue + 1).Where(marker => marker.Index >= _known.Count || HasChanged(_known[marker.Index], marker.Item)).ToArray();
        var (indexes, positions) = (Array.ConvertAll(changed, static marker => (byte)marker.Index), Array.ConvertAll(changed, static marker => marker.Item));
        Take(indexes, positions);
        return (indexes, positions);
    }

    public void Take(byte[] indexes, LandingPositionData[] positions)
    {
        // New indexes must ascend without gaps. With two known markers, indexes 0, 2 and 3 replace
        // the first and append two.
        foreach (var (index, position) in indexes.Zip(positions))
        {
            if (index < _known.Count)
                _known[index] = position;
            else
                _known.Add(position);
        }
    }

    /// <summary>
    /// Small steps add up, because an unsent position is not stored: two steps of 0.6 in one
    /// direction give 1.44 &gt; 1.
    /// </summary>
    private static bool HasChanged(in LandingPositionData known, in LandingPositionData current) =>
        known with { Position = current.Position } != current || Vector2.DistanceSquared(known.Position, current.Position) > DistanceTolerance;
}
