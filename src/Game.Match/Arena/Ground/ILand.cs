using System.Numerics;

namespace Game.Match.Arena;

/// <summary>Land that things can grow on.</summary>
public interface ILand
{
    Vector2 Min { get; }
    Vector2 Max { get; }

    /// <summary>The floor as it is drawn.</summary>
    GroundPlan Ground { get; }

    /// <summary>How far outside of the land a place lies; negative inside.</summary>
    float DistanceOutside(Vector2 place);

    /// <summary>True where something solid stands, or so near that it leaves less room than wanted.</summary>
    bool IsBuiltOn(Vector2 place, float room = 0.3f);
}
