using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Items;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;

namespace Game.Match.Weapons;

/// <summary>Hides the player inside until they are hit or act. Without a player it is an obstacle.</summary>
[Spawned]
[Reusable]
public sealed partial class BarrelController : GameNetworkBehaviour, IGameFixedUpdateObserver, IHealth, IPlayerOwner, IPullable, IPickup
{
    [Dependency] private static partial LayerNames LayerNames { get; }

    private const int NoOwner = -1;

    /// <summary>Seconds for which the pieces of a broken barrel remain.</summary>
    private const float SecondsBroken = 4;

    /// <summary>The rules by which the barrel hides its player.</summary>
    [Field] private VisibilityConfig _visibilityConfig = null!;

    private BarrelLifespanController? _lifespan;
    private SceneObject? _owner;

    /// <summary>The player whom the barrel hides. A client that meets the player again gets a new object, which has to be hidden, too.</summary>
    private VisibilityController? _hidden;

    [Sync] private partial int OwnerNetId { get; set; } = NoOwner;

    public uint OwnerNetworkId => (uint)Math.Max(OwnerNetId, 0);

    /// <summary>Whether the barrel is broken.</summary>
    public bool IsDestroy { get; private set; }

    public SkillProfile? PickupSkillProfile =>
        GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.Consumable, SkillSubCategory.Barrel).GetSkillProfile(SkillRarity.None);

    private bool IsPlayerBarrel => OwnerNetworkId != 0;

    private bool IsOwnPlayers => _owner.Exists() && _owner.GetComponent<PlayerController>() is { IsLocalPlayer: true };

    /// <summary>On the server, sets the player inside before the barrel is spawned.</summary>
    public void Setup(SceneObject ownerPlayer)
    {
        _owner = ownerPlayer;
        OwnerNetId = (int)ownerPlayer.GetComponent<NetworkIdentity>()!.NetId;
    }

    public uint GetOwnerId() => OwnerNetworkId;

    public void SetOwnerId(uint ownerID)
    {
        OwnerNetId = (int)ownerID;
        GameCore.Wake(this);
    }

    public void SyncWarp(Vector3 position)
    {
        if (!ServerOnly())
            return;

        Transform.Position = position with { Y = Transform.Position.Y };
        if (!GameCore.IsClient)
            RpcWarp(Transform.Position);
    }

    public void FixedUpdateLoop()
    {
        if (IsDestroy || !IsPlayerBarrel)
        {
            // Not on clients, which are not notified here when the barrel gets a player.
            if (!GameCore.IsClient)
                GameCore.Rest(this);

            return;
        }

        // Clients may receive the barrel before its player.
        if (!_owner.Exists())
            _owner = GameNetworkHelper.GetObjectFromNetIdValue(OwnerNetworkId);
        if (!_owner.Exists())
        {
            // The next player may get the same object from the pool.
            _hidden = null;
            DoUnspawn();
            return;
        }

        if (GameCore.IsClient)
            SceneObject.Layer = LayerNames.Find(IsOwnPlayers ? "Default" : "ObstacleBombPass");

        Transform.Position = _owner.Transform.Position with { Y = Transform.Position.Y };
        Hide();
    }

    /// <summary>On the server, breaks the barrel and reveals the player.</summary>
    public void DoUnspawn()
    {
        if (!IsServer || IsDestroy)
            return;

        Break();
        RpcPrepareToDie();
        UnspawnAfterDelay(SecondsBroken);
    }

    void IHealth.OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon) => DoUnspawn();

    protected override void StartCallback()
    {
        if (!IsPlayerBarrel)
        {
            SetSolid(true, "ObstacleBombPass");
            return;
        }

        _owner = GameNetworkHelper.GetObjectFromNetIdValue(OwnerNetworkId);
        if (!_owner.Exists())
            return;

        Hide();
        if (!IsServer)
            return;

        _lifespan = _owner.AddComponent<BarrelLifespanController>();
        _lifespan.BarrelController = this;
    }

    protected override void OnDestroy()
    {
        Reveal();
        base.OnDestroy();
    }

    [ClientCall] private partial void RpcPrepareToDie();

    [ClientCall] private partial void RpcWarp(Vector3 position);

    private void Hide()
    {
        if (_hidden.Exists() || !_owner.Exists() || _owner.GetComponent<VisibilityController>() is not { } visibility)
            return;

        _hidden = visibility;
        visibility.InjectConfiguration(_visibilityConfig);
        RefreshFootSteps(_owner);
    }

    private void Reveal()
    {
        if (_lifespan.Exists())
            _lifespan.Destroy();

        _lifespan = null;
        var revealed = _hidden;
        _hidden = null;
        if (!revealed.Exists())
            return;

        revealed.RemoveConfiguration(_visibilityConfig.Id);
        RefreshFootSteps(revealed.SceneObject);
    }

    /// <summary>Updates the player's footprints, as there are none in a barrel.</summary>
    private static void RefreshFootSteps(SceneObject player)
    {
        if (player.GetComponent<PlayerRendererController>() is { } shown)
            shown.RefreshFootSteps();
    }

    private void Break()
    {
        IsDestroy = true;
        SetSolid(false, "Default");
        Reveal();
    }

    private void SetSolid(bool isSolid, string layer)
    {
        SceneObject.Layer = LayerNames.Find(layer);
        if (GetComponent<Collider>() is { } collider)
            collider.IsTrigger = !isSolid;
    }

    private void OnRpcPrepareToDie()
    {
        if (!IsDestroy)
            Break();

        foreach (var observer in GetComponents<IBarrelDestroyObserver>())
            observer.OnBarrelDestroy();
    }

    private void OnRpcWarp(Vector3 position)
    {
        if (!IsServer)
            Transform.Position = position;
    }
}
