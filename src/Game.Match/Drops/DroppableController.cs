using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Collections;
using Game.Platform.Geometry;

namespace Game.Match.Drops;

/// <summary>An item on the ground that a player picks up by standing on it for some time.</summary>
/// <remarks>The server decides who gets it. If it replaces another skill, that skill drops nearby as the same object.</remarks>
[Spawned, Reusable]
public sealed partial class DroppableController : GameNetworkBehaviour, IGameFixedUpdateObserver, IBiomeObserver, IBuilding
{
    /// <summary>Tag of colliders that take no part in the match.</summary>
    internal const string IgnoreLogicTag = "IgnoreLogic";

    private const float ShortestRadiusDelay = 3;
    private const float LongestRadiusDelay = 5;

    /// <summary>Seconds during which the item still falls and cannot be taken in passing.</summary>
    [Field] private float _fallTime = 0.4f;

    private CollisionTriggerController _collisionTriggerController = null!;
    [Kept] private Action<SceneObject>? _onEnter;
    private BiomeController? _biomeController;
    private SphereCollider _collider = null!;
    private float _originalColliderRadius;
    private bool _didUnspawn;
    private int _spawnTick;

    /// <summary>Raised when the item gets under a roof (true) or leaves it (false).</summary>
    public event Action<bool>? OnChangeIsInsideBuildingState;

    /// <summary>The skill that players get.</summary>
    public SkillProfile? SkillProfile { get; private set; }

    [Sync(Hook = nameof(ChangeSkillProfile))] private partial ProfileDataStruct SkillDataProfile { get; set; }

    /// <summary>Reason for the drop.</summary>
    [Sync] public partial DropOrigin DropOrigin { get; private set; }

    /// <summary>Network id of the player who caused the drop; 0 for none.</summary>
    [Sync] public partial uint DropOriginPlayerId { get; private set; }

    /// <summary>True while a special pulls the item.</summary>
    public bool IsBeingAttracted { get; set; }

    public bool IsInsideBuilding { get; private set; }

    /// <summary>On the server, true once the item has been taken and is about to disappear.</summary>
    public bool IsGone => _didUnspawn;

    public bool HasAnyPlayerOnTopOf => FindPlayers() > 0;

    /// <summary>True if a player other than this one stands on the item and may get it first.</summary>
    public bool IsUnderOthers(SceneObject player)
    {
        foreach (var (_, collider) in _collisions.AsSpan(0, FindPlayers()))
        {
            if (collider.SceneObject != player)
                return true;
        }

        return false;
    }

    protected override float SendInterval => 0;

    /// <summary>On the server, sets the skill and its origin.</summary>
    /// <param name="skillProfile">The skill.</param>
    /// <param name="origin">Reason for the drop.</param>
    /// <param name="dropOriginNetId">Network id of the player who caused the drop; 0 for none.</param>
    public void SetSkillProfile(SkillProfile skillProfile, DropOrigin origin, uint dropOriginNetId)
    {
        if (!ServerOnly())
            return;

        SkillProfile = skillProfile;
        SkillDataProfile = skillProfile.GetProfileData();
        DropOrigin = origin;
        DropOriginPlayerId = dropOriginNetId;
    }

    /// <summary>On the server, allows players to take the item or not.</summary>
    public void EnableCollider(bool isEnabled)
    {
        if (!ServerOnly())
            return;

        _collider.Enabled = isEnabled;
        _spawnTick = Tick;
    }

    /// <summary>On the server, lets the item fly from its last owner to its new position.</summary>
    public void OnPlayerDiedDrop(Vector3 newPosition, Vector3 lastPosition)
    {
        if (ServerOnly())
            RpcOnPlayerDiedDrop(newPosition, lastPosition);
    }

    /// <summary>On the server, pulls the item to another position.</summary>
    public void MoveDrop(Vector3 newPosition)
    {
        if (!ServerOnly())
            return;

        var lastPosition = Transform.Position;
        Transform.Position = newPosition;
        RpcOnMoveDrop(newPosition, lastPosition);
    }

    public bool IsSkillCategory(SkillCategory category) => SkillProfile?.Category == category;

    /// <summary>Permanently enlarges the pick-up radius by a share of itself.</summary>
    public void IncreaseColliderRadius(float percentage)
    {
        _originalColliderRadius *= 1 + percentage;
        RefreshColliderRadius();
    }

    public void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome) => RefreshColliderRadius();

    public void OnEnterBuilding() => SetInsideBuilding(true);

    public void OnExitBuilding() => SetInsideBuilding(false);

    /// <summary>Called each frame on a client. Tells players who stand on the item what it is.</summary>
    public void UpdateClient()
    {
        if (!IsClient || _didUnspawn)
            return;

        foreach (var (_, collider) in _collisions.AsSpan(0, FindPlayers()))
        {
            if (collider.SceneObject.Tag != IgnoreLogicTag && collider.GetComponent<GameInventoryController>() is { } inventory)
                inventory.DroppableInGround = SkillProfile;
        }
    }

    protected override void AwakeCallback()
    {
        _collisionTriggerController = GetComponent<CollisionTriggerController>()!;
        _collisionTriggerController.OnCollisionTriggerEnter += _onEnter ??= _ => GameCore.Wake(this);
        _biomeController = GetComponent<BiomeController>();
        _collider = GetComponent<SphereCollider>()!;
        _originalColliderRadius = _collider.Radius;
        _spawnTick = Tick;
    }

    protected override void StartCallback()
    {
        SkillProfile ??= Read(SkillDataProfile);
        StartRoutine(RefreshColliderRadiusLater());
    }

    [ClientCall(Channel = 2)] private partial void RpcOnPlayerDiedDrop(Vector3 newPosition, Vector3 lastPosition);

    [ClientCall(Channel = 2)] private partial void RpcOnDropSwap(Vector3 newPosition, Vector3 lastPosition);

    [ClientCall(Channel = 2)] private partial void RpcOnMoveDrop(Vector3 newPosition, Vector3 lastPosition);

    private static SkillProfile? Read(ProfileDataStruct data) => data.Data.Length > 0 ? new SkillProfile(data) : null;

    private void ChangeSkillProfile(ProfileDataStruct data)
    {
        SkillProfile = Read(data);
        foreach (var listener in GetComponents<IDroppable>())
            listener.OnChangeSkillProfile();
    }

    private void OnRpcOnPlayerDiedDrop(Vector3 newPosition, Vector3 lastPosition)
    {
        foreach (var listener in GetComponents<IDroppable>())
            listener.OnPlayerDrop(newPosition, lastPosition);
    }

    private void OnRpcOnDropSwap(Vector3 newPosition, Vector3 lastPosition)
    {
        Transform.Position = newPosition;
        OnRpcOnPlayerDiedDrop(newPosition, lastPosition);
    }

    private void OnRpcOnMoveDrop(Vector3 newPosition, Vector3 lastPosition)
    {
        Transform.Position = newPosition;
        foreach (var listener in GetComponents<IDroppable>())
            listener.OnMoveDrop(newPosition, lastPosition);
    }

    private void SetInsideBuilding(bool isInside)
    {
        IsInsideBuilding = isInside;
        OnChangeIsInsideBuildingState?.Invoke(isInside);
    }

    /// <summary>The biome is known only some time after the object has appeared.</summary>
    private IEnumerator<Wait> RefreshColliderRadiusLater()
    {
        yield return Wait.Seconds(Runtime.Current.Random.Range(ShortestRadiusDelay, LongestRadiusDelay));
        RefreshColliderRadius();
    }

    private void RefreshColliderRadius()
    {
        var isOnIce = _biomeController.Exists() && _biomeController.CurrentBiome == BiomeType.Ice;
        var helper = isOnIce ? GameCore.Config.Find<IceHelperData>() : null;
        var growth = helper.Exists() ? helper.AdditionalColliderPercent : 0;
        _collider.Radius = _originalColliderRadius * (1 + growth);
    }
}
