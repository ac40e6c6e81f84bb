/*
 * Gathers candidates around a centre, keeps those that the interaction tables allow and that no
 * cover hides, and writes them to the colliders port. OnEnter empties the shared list, lets
 * FindCandidates fill it and then filters it with IsTarget and IsCovered. FindCandidates is
 * virtual, so a derived class can search another shape and keep both tests.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Players;

namespace Game.Match.Abilities;

/// <summary>Finds all allowed targets within a radius that are not behind cover.</summary>
public partial class GetTargetsInAreaNode : SingleExecutionAbilityNode
{
    private readonly List<Collider> _found = [];

    [Field(Alias = "self")] public InputDataPort<InteractionTable> SelfInteractionPort { get; set; } = new();

    [Field(Alias = "allies")] public InputDataPort<InteractionTable> AllyInteractionPort { get; set; } = new();

    [Field(Alias = "enemies")] public InputDataPort<InteractionTable> EnemyInteractionPort { get; set; } = new();

    [Field(Alias = "radius")] public InputDataPort<float> RadiusPort { get; set; } = new();

    [Field] public InputDataPort<Vector3> Center { get; set; } = new();

    [Field] public InputDataPort<Vector3> Offset { get; set; } = new();

    [Field] public InputDataPort<LayerMask> Layer { get; set; } = new();

    /// <summary>Layers that give cover.</summary>
    [Field] public InputDataPort<LayerMask> BlockingLayer { get; set; } = new();

    /// <summary>Interaction table for targets for which none of the three tables above was set.</summary>
    [Field] public InteractionTable Interaction { get; set; } = new();

    [Field(Alias = "colliders")] public OutputDataPort<List<Collider>> CollidersOutPort { get; set; } = OutputDataPort<List<Collider>>.Unwired;

    [Dependency] protected static partial PhysicsWorld Physics { get; }

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var center = abilityInstance.GetData(Center) + abilityInstance.GetData(Offset);
        var cover = abilityInstance.GetData(BlockingLayer).Bits;
        _found.Clear();
        FindCandidates(abilityInstance, center, _found);
        // Reads and refills the same list. At most one Add follows each candidate read, so the
        // kept entries cannot outnumber those already passed.
        var targets = new ListRefill<Collider>(_found);
        foreach (var candidate in CollectionsMarshal.AsSpan(_found))
        {
            if (IsTarget(candidate, abilitySystem, abilityInstance) && !IsCovered(candidate, center, cover))
                targets.Add(candidate);
        }

        abilityInstance.SetData(CollidersOutPort, targets.Finish());
    }

    protected virtual void FindCandidates(IAbilityInstance abilityInstance, Vector3 center, List<Collider> found) =>
        Physics.OverlapSphere(center, abilityInstance.GetData(RadiusPort), found, abilityInstance.GetData(Layer).Bits, TriggerQuery.Ignore);

    private bool IsTarget(Collider candidate, AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var player = candidate.GetComponent<PlayerController>();
        // The general table decides first about the ability's own player: with its AffectSelf off,
        // a table wired for self is not consulted.
        if (player.Exists() && !Interaction.AffectSelf && AbilitySystemUtils.IsSelf(abilitySystem, player))
            return false;

        // The ability's own player counts as an ally, so without a self table it gets the allies'
        // table, and failing that the general one. Targets that are not players get the general
        // table.
        return AbilitySystemUtils.ShouldAffect(
            abilitySystem,
            candidate.GetComponent<HealthController>(),
            player,
            Interaction,
            abilityInstance.GetData(SelfInteractionPort),
            abilityInstance.GetData(AllyInteractionPort),
            abilityInstance.GetData(EnemyInteractionPort));
    }

    private static bool IsCovered(Collider candidate, Vector3 center, int cover)
    {
        var way = candidate.Transform.Position - center;
        // Without cover layers, nothing is covered. A centre inside the bounds counts as
        // uncovered, and the zero test keeps Normalize from giving NaN. A hit on the candidate
        // itself is no cover, which matters when it lies on a cover layer.
        return cover != 0 && !candidate.Bounds.Contains(center) && way != Vector3.Zero
            && Physics.Raycast(center, Vector3.Normalize(way), out var hit, way.Length(), cover) && hit.Collider != candidate;
    }
}
