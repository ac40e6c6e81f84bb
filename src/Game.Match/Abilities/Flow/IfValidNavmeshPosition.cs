/*
 * Passes a position only if the navmesh search yields a point that lies almost on that position.
 */
using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Abilities;

/// <summary>Asks whether a character can stand at a place.</summary>
public sealed partial class IfValidNavmeshPosition : IfTestNode
{
    private const float SearchRadius = 1;
    private const float FarthestOff = 0.1f;

    [Field(Alias = "position")] public InputDataPort<Vector3> PositionInput { get; set; } = new();

    protected override bool IfTest()
    {
        var position = AbilityInstance.GetData(PositionInput);
        // A point found 0.5 away is within the search radius but still fails. Height counts in the
        // distance too.
        return PhysicsHelper.GetRandomPointInNavMesh(position, out var nearest, SearchRadius) && Vector3.Distance(position, nearest) <= FarthestOff;
    }
}
