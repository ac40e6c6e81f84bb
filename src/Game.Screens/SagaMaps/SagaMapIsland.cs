using System.Numerics;

namespace Game.Screens.SagaMaps;

/// <summary>An island of the saga map, with the places of its levels: <c>&lt;SagaMapIsland theme="snow" stops="-12 1, -9 2.4, -6 1.8"/&gt;</c>.</summary>
public sealed partial class SagaMapIsland : Component
{
    /// <summary>The first part of the names of mission groups that belong to this island: "snow" stands for groups such as "snow_fire".</summary>
    [Field] public string Theme { get; private set; } = "";

    /// <summary>The positions of the levels, as X and Z in the island's own space, in the order in which they are played.</summary>
    [Field] public Vector2[] Stops { get; private set; } = [];
}
