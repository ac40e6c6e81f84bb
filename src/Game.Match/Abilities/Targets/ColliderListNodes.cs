using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Players;
using Game.Match.Visibility;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

/// <summary>Tells the network ids of what is in a list; -1 for what has none.</summary>
public sealed partial class GetPlayerNetIdFromColliderNode : SingleExecutionAbilityNode
{
    private const int NoId = -1;

    [Field(Alias = "colliders")] private InputDataPort<List<Collider>> _colliderListPort = new();
    [Field(Alias = "ids")] private OutputDataPort<List<int>> _idsListPort = OutputDataPort<List<int>>.Unwired;
    [Field(Alias = "first")] private OutputDataPort<int> _idPort = OutputDataPort<int>.Unwired;
    [Field(Alias = "hasPlayers")] private OutputDataPort<bool> _hasPlayersInListPort = OutputDataPort<bool>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var colliders = abilityInstance.GetData(_colliderListPort) ?? [];
        var ids = colliders.ConvertAll(static found => found.Exists() && found.GetComponent<NetworkIdentity>() is { } identity ? (int)identity.NetId : NoId);
        abilityInstance.SetData(_hasPlayersInListPort, colliders.Exists(static found => found.Exists() && found.GetComponent<PlayerController>().Exists()));
        abilityInstance.SetData(_idPort, ids.Count > 0 ? ids[0] : NoId);
        abilityInstance.SetData(_idsListPort, ids);
    }
}

/// <summary>Picks those of a list before whom nothing stands.</summary>
public sealed partial class FilterColliderOcclusion : SingleExecutionAbilityNode
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    [Field(Alias = "colliders")] public InputDataPort<List<Collider>> InputColliders { get; set; } = new();

    [Field] public InputDataPort<Vector3> Center { get; set; } = new();

    [Field] public InputDataPort<Vector3> Offset { get; set; } = new();

    /// <summary>What gives cover; it is never behind cover itself.</summary>
    [Field(Alias = "layer")] public InputDataPort<LayerMask> OcclusionLayer { get; set; } = new();

    [Field(Alias = "result")] public OutputDataPort<List<Collider>> OutputColliders { get; set; } = OutputDataPort<List<Collider>>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var center = abilityInstance.GetData(Center) + abilityInstance.GetData(Offset);
        var cover = abilityInstance.GetData(OcclusionLayer);
        abilityInstance.SetData(OutputColliders, (abilityInstance.GetData(InputColliders) ?? []).FindAll(found => found.Exists() && IsFree(found, center, cover)));
    }

    private bool IsFree(Collider found, Vector3 center, LayerMask cover)
    {
        var way = found.Bounds.Center - center;
        var direction = way.ToDirection();
        return cover.Contains(found.SceneObject.Layer) || direction == Vector3.Zero || !Physics.Raycast(center, direction, out _, way.Length(), cover.Bits);
    }
}

/// <summary>Picks the players of a list by how well they see the one whose ability it is.</summary>
public sealed partial class FilterCollidersByPlayerVisibility : SingleExecutionAbilityNode
{
    [Field(Alias = "colliders")] private InputDataPort<List<Collider>> _colliderList = new();
    [Field(Alias = "result")] private OutputDataPort<List<Collider>> _resultColliderList = OutputDataPort<List<Collider>>.Unwired;
    [Field(Alias = "invisible")] private bool _playerInvisible;
    [Field(Alias = "partiallyVisible")] private bool _playerPartialVisible;
    [Field(Alias = "visible")] private bool _playerVisible;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var own = abilitySystem.GetComponent<VisibilityController>();
        abilityInstance.SetData(_resultColliderList, (abilityInstance.GetData(_colliderList) ?? []).FindAll(
            found => own.Exists() && found.Exists() && found.GetComponent<PlayerController>().Exists() && Counts(own.IsVisibleBy(found.GetComponent<VisibilityController>()))));
    }

    private bool Counts(VisibilityStatus status) => status switch
    {
        VisibilityStatus.Invisible => _playerInvisible,
        VisibilityStatus.PartiallyVisible => _playerPartialVisible,
        _ => _playerVisible,
    };
}
