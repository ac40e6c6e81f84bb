/*
 * Holds three independent nodes that read a list of colliders on entry and write their results to
 * ports. The first turns colliders into network ids, and the other two keep the colliders that
 * pass a test. Each node has its own list, which it reuses from run to run. Entries that do not
 * exist are tolerated: the first node gives them -1, and the filters drop them.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Network;
using Engine.Physics;
using Game.Match.Players;
using Game.Match.Visibility;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

/// <summary>Returns the network ids of the colliders in a list; -1 for those without one.</summary>
public sealed partial class GetPlayerNetIdFromColliderNode : SingleExecutionAbilityNode
{
    private const int NoId = -1;

    private readonly List<int> _ids = [];

    [Field(Alias = "colliders")] private InputDataPort<List<Collider>> _colliderListPort = new();
    [Field(Alias = "ids")] private OutputDataPort<List<int>> _idsListPort = OutputDataPort<List<int>>.Unwired;
    [Field(Alias = "first")] private OutputDataPort<int> _idPort = OutputDataPort<int>.Unwired;
    [Field(Alias = "hasPlayers")] private OutputDataPort<bool> _hasPlayersInListPort = OutputDataPort<bool>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        _ids.Clear();
        var hasPlayers = false;
        foreach (var found in CollectionsMarshal.AsSpan(abilityInstance.GetData(_colliderListPort)))
        {
            // Adds one entry per collider, so the ids line up with the input by index. A player
            // with id 7 followed by a wall without an identity gives [7, -1].
            _ids.Add(found.Exists() && found.GetComponent<NetworkIdentity>() is { } identity ? (int)identity.NetId : NoId);
            hasPlayers |= found.Exists() && found.GetComponent<PlayerController>().Exists();
        }

        abilityInstance.SetData(_hasPlayersInListPort, hasPlayers);
        // An empty list gives -1 too, so this value alone does not tell an empty list from a first
        // collider without an id.
        abilityInstance.SetData(_idPort, _ids.Count > 0 ? _ids[0] : NoId);
        abilityInstance.SetData(_idsListPort, _ids);
    }
}

/// <summary>Selects the colliders of a list that are not behind cover.</summary>
public sealed partial class FilterColliderOcclusion : SingleExecutionAbilityNode
{
    private readonly List<Collider> _free = [];

    [Dependency] private partial PhysicsWorld Physics { get; }

    [Field(Alias = "colliders")] public InputDataPort<List<Collider>> InputColliders { get; set; } = new();

    [Field] public InputDataPort<Vector3> Center { get; set; } = new();

    [Field] public InputDataPort<Vector3> Offset { get; set; } = new();

    /// <summary>Layers that give cover. Objects on these layers always count as uncovered.</summary>
    [Field(Alias = "layer")] public InputDataPort<LayerMask> OcclusionLayer { get; set; } = new();

    [Field(Alias = "result")] public OutputDataPort<List<Collider>> OutputColliders { get; set; } = OutputDataPort<List<Collider>>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var center = abilityInstance.GetData(Center) + abilityInstance.GetData(Offset);
        var cover = abilityInstance.GetData(OcclusionLayer);
        var free = new ListRefill<Collider>(_free);
        foreach (var found in CollectionsMarshal.AsSpan(abilityInstance.GetData(InputColliders)))
        {
            if (found.Exists() && IsFree(found, center, cover))
                free.Add(found);
        }

        abilityInstance.SetData(OutputColliders, free.Finish());
    }

    private bool IsFree(Collider found, Vector3 center, LayerMask cover)
    {
        var way = found.Bounds.Center - center;
        var direction = way.ToDirection();
        // Objects on a cover layer pass first, because they could otherwise block their own ray. A
        // centre exactly on the target passes because there is no direction to cast in. The ray
        // ends at the centre of the target's bounds: if that is 10 units away, a wall at 4 covers
        // the target and a wall at 12 does not.
        return cover.Contains(found.SceneObject.Layer) || direction == Vector3.Zero || !Physics.Raycast(center, direction, out _, way.Length(), cover.Bits);
    }
}

/// <summary>Selects the players of a list by how well they see the ability's player.</summary>
public sealed partial class FilterCollidersByPlayerVisibility : SingleExecutionAbilityNode
{
    private readonly List<Collider> _kept = [];

    [Field(Alias = "colliders")] private InputDataPort<List<Collider>> _colliderList = new();
    [Field(Alias = "result")] private OutputDataPort<List<Collider>> _resultColliderList = OutputDataPort<List<Collider>>.Unwired;
    [Field(Alias = "invisible")] private bool _playerInvisible;
    [Field(Alias = "partiallyVisible")] private bool _playerPartialVisible;
    [Field(Alias = "visible")] private bool _playerVisible;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var own = abilitySystem.GetComponent<VisibilityController>();
        var kept = new ListRefill<Collider>(_kept);
        foreach (var found in CollectionsMarshal.AsSpan(abilityInstance.GetData(_colliderList)))
        {
            // Asks how well the listed player sees the ability's player, not the reverse. If the
            // ability's player has no VisibilityController, nothing is kept; colliders that are
            // not players are dropped.
            if (own.Exists() && found.Exists() && found.GetComponent<PlayerController>().Exists() && Counts(own.IsVisibleBy(found.GetComponent<VisibilityController>())))
                kept.Add(found);
        }

        abilityInstance.SetData(_resultColliderList, kept.Finish());
    }

    /// <summary>
    /// The three flags are independent, so several can be set at once; with none set, the result is
    /// empty. A status other than the two named here follows the visible flag.
    /// </summary>
    private bool Counts(VisibilityStatus status) => status switch
    {
        VisibilityStatus.Invisible => _playerInvisible,
        VisibilityStatus.PartiallyVisible => _playerPartialVisible,
        _ => _playerVisible,
    };
}
