using System.Numerics;

namespace Game.Screens.SagaMaps;

/// <summary>An island of the saga map, with the places of its levels: <c>&lt;SagaMapIsland theme="snow" stops="-12 1, -9 2.4, -6 1.8"/&gt;</c>.</summary>
public sealed partial class SagaMapIsland : Component
{
    /// <summary>How the groups of missions begin that belong here: "snow_fire" is one for "snow".</summary>
    [Field] public string Theme { get; private set; } = "";

    /// <summary>X and Z in the island's own space, in the order of the way.</summary>
    [Field] public Vector2[] Stops { get; private set; } = [];
}
