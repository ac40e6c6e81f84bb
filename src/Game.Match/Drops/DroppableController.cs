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

/// <summary>A skill that lies in the arena until somebody has stood on it for long enough.</summary>
/// <remarks>The server decides who gets it. When it takes the place of another skill, that one lies nearby from then on, as the same object.</remarks>
[Spawned, Reusable]
public sealed partial class DroppableController : GameNetworkBehaviour, IGameFixedUpdateObserver, IBiomeObserver, IBuilding
{
    /// <summary>The tag of bodies that take part in nothing.</summary>
    internal const string IgnoreLogicTag = "IgnoreLogic";

    private const float ShortestRadiusDelay = 3;
    private const float LongestRadiusDelay = 5;

    /// <summary>Seconds for which it cannot be taken in passing, because it still falls.</summary>
    [Field] private float _fallTime = 0.4f;

    private CollisionTriggerController _collisionTriggerController = null!;
    [Kept] private Action<SceneObject>? _onEnter;
    private BiomeController? _biomeController;
    private SphereCollider _collider = null!;
    private float _originalColliderRadius;
    private bool _didUnspawn;
    private int _spawnTick;

    /// <summary>It came under a roof, or out from there.</summary>
    public event Action<bool>? OnChangeIsInsideBuildingState;

    /// <summary>What lies there.</summary>
    public SkillProfile? SkillProfile { get; private set; }

    [Sync(Hook = nameof(ChangeSkillProfile))] private partial ProfileDataStruct SkillDataProfile { get; set; }

    /// <summary>Why it lies there.</summary>
    [Sync] public partial DropOrigin DropOrigin { get; private set; }

    /// <summary>The player from whom it came; 0 for nobody.</summary>
    [Sync] public partial uint DropOriginPlayerId { get; private set; }

    /// <summary>A special pulls it.</summary>
    public bool IsBeingAttracted { get; set; }

    public bool IsInsideBuilding { get; private set; }

    /// <summary>On the server, somebody has taken it, and it only waits to vanish.</summary>
    public bool IsGone => _didUnspawn;

    public bool HasAnyPlayerOnTopOf => FindPlayers() > 0;

    /// <summary>Somebody else stands on it than this player, and will have it first.</summary>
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

    /// <summary>On the server, says what lies there and where it comes from.</summary>
    /// <param name="skillProfile">The skill.</param>
    /// <param name="origin">What brought it to the ground.</param>
    /// <param name="dropOriginNetId">The player whose action did; 0 for nobody's.</param>
    public void SetSkillProfile(SkillProfile skillProfile, DropOrigin origin, uint dropOriginNetId)
    {
        if (!ServerOnly())
            return;

        SkillProfile = skillProfile;
        SkillDataProfile = skillProfile.GetProfileData();
        DropOrigin = origin;
        DropOriginPlayerId = dropOriginNetId;
    }

    /// <summary>On the server, lets players take it, or not yet.</summary>
    public void EnableCollider(bool isEnabled)
    {
        if (!ServerOnly())
            return;

        _collider.Enabled = isEnabled;
        _spawnTick = Tick;
    }

    /// <summary>On the server, lets it fly from the player who had it to where it comes to rest.</summary>
    public void OnPlayerDiedDrop(Vector3 newPosition, Vector3 lastPosition)
    {
        if (ServerOnly())
            RpcOnPlayerDiedDrop(newPosition, lastPosition);
    }

    /// <summary>On the server, pulls it to another place.</summary>
    public void MoveDrop(Vector3 newPosition)
    {
        if (!ServerOnly())
            return;

        var lastPosition = Transform.Position;
        Transform.Position = newPosition;
        RpcOnMoveDrop(newPosition, lastPosition);
    }

    public bool IsSkillCategory(SkillCategory category) => SkillProfile?.Category == category;

    /// <summary>Widens its reach for good by a part of itself.</summary>
    public void IncreaseColliderRadius(float percentage)
    {
        _originalColliderRadius *= 1 + percentage;
        RefreshColliderRadius();
    }

    public void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome) => RefreshColliderRadius();

    public void OnEnterBuilding() => SetInsideBuilding(true);

    public void OnExitBuilding() => SetInsideBuilding(false);

    /// <summary>Each frame on a client, tells those who stand on it what is under them.</summary>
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

    /// <summary>The ground is known only some time after the object has appeared.</summary>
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
