using System.Numerics;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Instincts;
using Game.Match.Simulation;

namespace Game.Match.Abilities;

/// <summary>Branches by a boolean of the graph.</summary>
public sealed partial class IfBool : IfTestNode
{
    [Field(Alias = "test")] public InputDataPort<bool> BoolEntry { get; set; } = new();

    protected override bool IfTest() => AbilityInstance.GetData(BoolEntry);
}

/// <summary>Branches between a server, including a host, and a client.</summary>
public sealed partial class IfServer : IfTestNode
{
    protected override bool IfTest() => AbilityInstance.AbilitySystemObject.IsServer;
}

/// <summary>Branches between a process with a player, including a host, and a dedicated server.</summary>
public sealed partial class IfClient : IfTestNode
{
    protected override bool IfTest() => AbilityInstance.AbilitySystemObject.IsClient;
}

/// <summary>Tests whether the player has unlocked the instinct of their animal.</summary>
public sealed partial class IfPrimalEnabled : IfTestNode
{
    protected override bool IfTest() => PrimalInstinct.IsAwake(AbilityInstance.AbilitySystemObject.SceneObject);
}

/// <summary>Branches by the biome.</summary>
public sealed partial class IfBiomeType : IfTestNode
{
    [Field(Alias = "biome")] public InputDataPort<BiomeType> BiomeTypeInput { get; set; } = new();

    /// <summary>Biomes for which the test succeeds.</summary>
    [Field(Alias = "mask")] public BiomeMask CompareValue { get; set; }

    protected override bool IfTest() => CompareValue.IsInMask(AbilityInstance.GetData(BiomeTypeInput));
}

/// <summary>Tests whether there is a list of colliders; an empty one counts.</summary>
public sealed partial class IfCollidersNotNull : IfTestNode
{
    [Field] public InputDataPort<List<Collider>> Colliders { get; set; } = new();

    protected override bool IfTest() => AbilityInstance.GetData(Colliders) != null;
}

/// <summary>Tests whether a position is walkable.</summary>
public sealed partial class IfValidNavmeshPosition : IfTestNode
{
    private const float SearchRadius = 1;
    private const float PositionTolerance = 0.1f;

    [Field(Alias = "position")] public InputDataPort<Vector3> PositionInput { get; set; } = new();

    protected override bool IfTest()
    {
        var position = AbilityInstance.GetData(PositionInput);
        return PhysicsHelper.GetRandomPointInNavMesh(position, out var nearest, SearchRadius) && Vector3.Distance(position, nearest) <= PositionTolerance;
    }
}
