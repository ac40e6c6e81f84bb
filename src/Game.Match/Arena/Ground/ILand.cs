using System.Numerics;

namespace Game.Match.Arena;

/// <summary>Land on which plants and objects can be placed.</summary>
public interface ILand
{
    Vector2 Min { get; }
    Vector2 Max { get; }

    /// <summary>The floor as it is drawn.</summary>
    GroundPlan Ground { get; }

    /// <summary>Distance of a place from the land's edge, in world units; negative inside.</summary>
    float DistanceOutside(Vector2 place);

    /// <summary>True if something solid stands within this distance.</summary>
    bool IsBuiltOn(Vector2 place, float room = 0.3f);
}
