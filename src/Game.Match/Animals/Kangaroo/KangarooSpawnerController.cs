using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Visibility;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Manages the kangaroo's child: spawns it, gives it tasks, and takes the items that it brings.</summary>
public sealed partial class KangarooSpawnerController : GameNetworkBehaviour, IGameFixedUpdateObserver, IFetcherOwner, IAttacker
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const int TicksBetweenJobs = 60;

    /// <summary>Maximum distance between the mother and the child's tasks, in world units.</summary>
    [Field] private float _radius = 12;

    /// <summary>Distance within which the mother picks up items herself, in world units. Items ahead of her are also left to her.</summary>
    [Field] private float _ignoreRadius = 2.5f;

    [Field] private float _angleToAvoidObjects = 50;
    [Field] private float _cooldownInSeconds = 10;

    private readonly Collider[] _found = new Collider[20];
    private PlayerController _player = null!;
    private HealthController _health = null!;
    private GameInventoryController _inventory = null!;
    private VisibilityController _visibility = null!;
    private int _nextTick = -1;
    private int _idleTicks;
    private HealthController? _lastVictim;

    /// <summary>Raised on the server for each new child.</summary>
    public event Action<SceneObject>? OnSpawnChildCallback;

    /// <summary>On the server, the present child; null while there is none.</summary>
    public KangarooChildBotController? Child { get; private set; }

    /// <summary>True if the child may take items, including those that it happens to pass.</summary>
    public bool ScanDrops { get; set; } = true;

    /// <summary>True if the child may look for enemies.</summary>
    public bool ScanPlayer { get; set; } = true;

    public float Radius => _radius;

    /// <summary>True while the mother is in a barrel, where the child must not reveal her.</summary>
    public bool IsHiding => _visibility.HasType(VisibilityType.Barrel);

    [Sync] private partial uint ChildNetId { get; set; }

    private int CooldownInTicks => (int)(_cooldownInSeconds * GameConstants.TicksPerSecond);

    public bool Owns(PlayerController child) => ChildNetId != 0 && ChildNetId == child.NetId;

    public void FixedUpdateLoop()
    {
        if (!IsServer)
            return;

        var isRunning = GameCore.MatchReferee is { State: MatchState.Running };
        if (isRunning && _nextTick < 0)
            Rest(2);

        if (!isRunning || _health.IsDead())
        {
            if (Child.Exists())
                Child.DropAndLeave();
        }
        else if (!Child.Exists())
        {
            if (Tick >= _nextTick && !IsHiding)
                LetOut();
        }
        else if (Child.IsIdle && Vector3.Distance(Child.Transform.Position, Transform.Position) < _radius && ++_idleTicks >= TicksBetweenJobs)
        {
            FindJob(Child);
        }
    }

    /// <summary>Sends the child to attack an enemy whom the mother has just hit, but not to a trap that she has left far away.</summary>
    public void OnCauseDamage(AttackerCauseDamageData data)
    {
        if (!IsServer || data.IsFromMinion || !data.HealthControllerReceivingDamage.IsPlayer)
            return;

        _lastVictim = data.HealthControllerReceivingDamage;
        if (Child.Exists() && IsEnemy(_lastVictim) && IsNear(_lastVictim))
            Child.SetupTargetPlayer(_lastVictim);
    }

    /// <summary>On the server, takes an item from the child. Drops it beside the mother if hers is better.</summary>
    public void Take(InventorySlotType slot, SkillProfile skill)
    {
        var isBetter = !slot.IsWeapon() ? _inventory.HasFreeSlotOfCategory(skill.Category) : _inventory.GetSkillInSlot(slot) is not { } held || skill.CompareRarity(held) > 0;
        var left = skill;
        if (isBetter && _inventory.AddSkill(skill, out var replaced))
            left = replaced;

        if (left != null)
            DroppableSpawner.Drop(left, Transform.Position, DropOrigin.Death);
    }

    /// <summary>On the server, removes the child. The next one appears after a cooldown, except if this one only went into hiding.</summary>
    public void Forget(KangarooChildBotController child, bool isHiding)
    {
        RpcShowGone(child.Player.NetId);
        if (!GameCore.IsClient)
            child.SceneObject.SetActive(false);

        Child = null;
        ChildNetId = 0;
        Rest(isHiding ? 0 : 1);
    }

    /// <summary>On the server, shows all clients that the child gives up and cannot be hurt any more.</summary>
    public void ShowTired(uint child) => RpcShowTired(child);

    protected override void AwakeCallback()
    {
        _player = GetComponent<PlayerController>()!;
        _health = GetComponent<HealthController>()!;
        _inventory = GetComponent<GameInventoryController>()!;
        _visibility = GetComponent<VisibilityController>()!;
    }

    [ClientCall] private partial void RpcShowTired(uint child);

    [ClientCall] private partial void RpcShowGone(uint child);

    private void OnRpcShowTired(uint child)
    {
        var tired = GameNetworkHelper.GetObjectFromNetIdValue(child);
        if (!tired.Exists())
            return;

        if (tired.GetComponent<Collider>() is { } body)
            body.Enabled = false;

        if (tired.GetComponent<PlayerRendererController>() is { Renderer: var shown } && shown.Exists())
            shown.Label.SetPlayerUIVisible(false);
    }

    private void OnRpcShowGone(uint child)
    {
        var gone = GameNetworkHelper.GetObjectFromNetIdValue(child);
        if (!gone.Exists())
            return;

        if (gone.GetComponent<PlayerRendererController>() is { Character: MinionRenderer shown } player)
            shown.Vanish(() => Hide(gone, player));
        else
            gone.SetActive(false);
    }

    private static void Hide(SceneObject child, PlayerRendererController shown)
    {
        shown.HideRenderer();
        child.SetActive(false);
    }

    private void Rest(int cooldowns)
    {
        _nextTick = Tick + cooldowns * CooldownInTicks;
        _player.ServerNotifyStartCooldownBar(cooldowns * _cooldownInSeconds);
    }

    private void LetOut()
    {
        var child = Minion.Create(_player, NpcEnum.Joey, Minion.FindPlace(_player));
        Child = child.AddComponent<KangarooChildBotController>();
        Child.SetupKangarooMother(this);
        Minion.Join(_player, child);
        child.GetComponent<Collider>()!.Enabled = ScanDrops;
        ChildNetId = child.NetId;
        _player.ServerNotifyStartCooldownBar(0);
        OnSpawnChildCallback?.Invoke(child.SceneObject);
    }

    private void FindJob(KangarooChildBotController child)
    {
        _idleTicks = 0;
        if (ScanDrops && FindDroppable() is var thing && thing.Exists())
            child.SetupTargetDroppable(thing);
        else if (ScanPlayer && (IsEnemy(_lastVictim) && IsNear(_lastVictim!) ? _lastVictim : FindEnemy()) is var enemy && enemy.Exists())
            child.SetupTargetPlayer(enemy);
    }

    /// <summary>Finds the best item: med-kits before weapons, then by rarity, then by distance.</summary>
    private DroppableController? FindDroppable()
    {
        DroppableController? best = null;
        var bestWorth = (-1, 0f);
        foreach (var collider in _found.AsSpan(0, Physics.OverlapSphere(Transform.Position, _radius, _found, GameplayHelper.DroppableMask)))
        {
            if (collider.GetComponent<DroppableController>() is not { SkillProfile: { } skill } thing || !IsWanted(thing, skill))
                continue;

            var worth = (skill.Category == SkillCategory.MedKit ? int.MaxValue : (int)skill.Rarity, -DistanceTo(thing));
            if (worth.CompareTo(bestWorth) > 0)
                (best, bestWorth) = (thing, worth);
        }

        Array.Clear(_found);
        return best;
    }

    private bool IsWanted(DroppableController thing, SkillProfile skill)
    {
        var way = thing.Transform.Position - Transform.Position;
        var distance = DistanceTo(thing);
        return distance >= _ignoreRadius && distance < _radius
            && (skill.Category.IsWeaponSkill() ? IsBetterWeapon(skill) : _inventory.HasFreeSlotOfCategory(skill.Category))
            && GameplayHelper.AngleBetween(new Vector2(Transform.Forward.X, Transform.Forward.Z), new Vector2(way.X, way.Z)) >= _angleToAvoidObjects / 2
            && thing.GetComponent<VisibilityController>()?.IsVisibleBy(_visibility) != VisibilityStatus.Invisible
            && !GameplayHelper.IsBetween(GameplayHelper.ObstacleMask, SceneObject, thing.SceneObject);
    }

    private bool IsBetterWeapon(SkillProfile skill)
    {
        var slots = _inventory.GetSlotsWithCategory(skill.Category);
        return slots.Count > 0 && (_inventory.GetSkillInSlot(slots[0]) is not { } held || skill.CompareRarity(held) > 0);
    }

    /// <summary>Finds the visible enemy with the most health.</summary>
    private HealthController? FindEnemy()
    {
        HealthController? best = null;
        foreach (var collider in _found.AsSpan(0, Physics.OverlapSphere(Transform.Position, _radius, _found, GameplayHelper.PlayerMask)))
        {
            if (collider.GetComponent<HealthController>() is { } enemy && IsEnemy(enemy)
                && enemy.GetComponent<VisibilityController>() is { } visibility && visibility.IsVisibleBy(_visibility) != VisibilityStatus.Invisible
                && (!best.Exists() || enemy.CurrentHealth > best.CurrentHealth))
                best = enemy;
        }

        Array.Clear(_found);
        return best;
    }

    private bool IsEnemy(HealthController? other) =>
        other.Exists() && other != _health && !other.IsDead() && !Core.RefereeHolder.IsSameTeam(other.NetId, NetId, strongOnly: false);

    private bool IsNear(HealthController other) => Vector3.Distance(other.Transform.Position, Transform.Position) < _radius;

    private float DistanceTo(DroppableController thing) => Vector3.Distance(thing.Transform.Position, Transform.Position);
}
