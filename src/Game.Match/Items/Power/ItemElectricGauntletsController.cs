/*
 * Runs an aura on the server in three states: idle, active and recovering. OnSkillUsed gives the
 * speed status and activates the aura, FixedUpdateLoop strikes at intervals until the duration is
 * over, and StopAura begins the cooldown, during which the special does not start another aura.
 * The dictionary _inside remembers when each enemy is due for the next lightning. Clients only
 * play effects: each Rpc method called on the server has an OnRpc method that carries it out
 * there.
 */
using Engine.Network;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Items;

/// <summary>When its wearer uses the special, raises their speed for a while and strikes enemies nearby with lightning.</summary>
[ItemAttr(Duration, Damage)]
public sealed partial class ItemElectricGauntletsController : BaseItemController, ISkill, IGameFixedUpdateObserver, IHealth, ILake
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private const string Duration = "electric_gauntlets_duration";
    private const string Damage = "electric_gauntlets_damage";
    private const string SpeedTier = "electric_gauntlets_speed_bonus";
    private const string Radius = "electric_gauntlets_aura_radius";
    private const string Cooldown = "electric_gauntlets_cooldown";
    private const int TicksBetweenChecks = 5;
    private const int TicksBetweenHits = 20;

    private readonly Collider[] _found = new Collider[50];

    /// <summary>The enemies in the aura, with the tick of the next lightning that strikes them.</summary>
    private readonly Dictionary<HealthController, int> _inside = [];

    /// <summary>
    /// Scratch list for Strike: it starts with all enemies known so far and loses those found
    /// again, so the rest have left the aura.
    /// </summary>
    private readonly List<HealthController> _left = [];
    private int _startTick;
    private int _cooldownEnd;
    private bool _isActive;
    private bool _isRecovering;
    private bool _isUnderWater;

    public void OnSkillUsed(SkillProfile skillProfile, InventorySlotType slot, int tick)
    {
        if (!IsServer || slot != InventorySlotType.Special || _isUnderWater || _isActive || _isRecovering || GetComponent<StatusSystem>() is not { } statuses)
            return;

        statuses.Apply(
            GameCore.Config.Load<StatusBehaviour>("SpeedUpStatusBehaviour")!, GetTicks(Duration), NetId, StatusAttributes.Of(MathF.Floor(Get(SpeedTier))), EffectType.PrimalSpeed);
        (_isActive, _startTick) = (true, Tick);
        RpcShowAura();
    }

    public void FixedUpdateLoop()
    {
        // Under water nothing is struck or ended, but the ticks go on counting. An aura that runs
        // out there ends at the first check after surfacing.
        if (!IsServer || _isUnderWater)
            return;

        if (_isRecovering && Tick >= _cooldownEnd)
        {
            _isRecovering = false;
            RpcStartEffect(EffectType.ElectricGauntletsIsReady, 0);
        }

        // Checks count from the start tick, and the end is noticed only on a check: an aura of 52
        // ticks ends 55 ticks after its start.
        if (!_isActive || (Tick - _startTick) % TicksBetweenChecks != 0)
            return;

        if (Tick >= _startTick + GetTicks(Duration))
            StopAura();
        else
            Strike();
    }

    public void OnFall() => StopAura();

    public void StartSwimming()
    {
    }

    public void StopSwimming()
    {
    }

    /// <summary>Suppresses the aura while the wearer is under water.</summary>
    public void StartUnderWater() => _isUnderWater = true;

    public void StopUnderWater(bool isGoingToGround) => _isUnderWater = false;

    [ClientCall(LastsUntil = nameof(RpcHideAura))] private partial void RpcShowAura();

    [ClientCall] private partial void RpcHideAura();

    [ClientCall] private partial void RpcPlayElectricDamage(SceneObject? victim);

    private void Strike()
    {
        _left.Clear();
        _left.AddRange(_inside.Keys);
        var mask = GameplayHelper.PlayerAliveMask | LayerMask.Of("Default", "ObstacleBombPass");
        foreach (var collider in _found.AsSpan(0, Physics.OverlapSphere(Transform.Position, Get(Radius), _found, mask)))
        {
            if (collider.GetComponent<HealthController>() is not { } victim || !IsEnemy(collider))
                continue;

            // Must come before the test of the due tick, or an enemy who is still inside but not
            // yet due would be forgotten and struck again too early.
            _left.Remove(victim);
            if (_inside.TryGetValue(victim, out var next) && Tick < next)
                continue;

            // Set before the hit, because the hit can end the aura. StopAura then recognises this
            // victim by the due tick and clears the dictionary; an entry written afterwards would
            // outlive the aura.
            _inside[victim] = Tick + TicksBetweenHits;
            Hit(victim);

            // A victim may reflect the damage and kill the wearer, which ends the aura.
            if (!_isActive)
                break;
        }

        Array.Clear(_found);
        // Forgets the due tick as well, so an enemy who leaves and is found again by a later check
        // is struck at once.
        foreach (var victim in _left)
            _inside.Remove(victim);
    }

    private bool IsEnemy(Collider collider)
    {
        // A child player counts as its parent, and other objects as their owner, so the wearer's
        // own are spared. Objects without an owner get the id 0.
        var owner = collider.GetComponent<PlayerController>() is { } player ? player.IsChild ? player.ParentNetId : player.NetId
            : collider.GetComponent<IPlayerOwner>()?.GetOwnerId() ?? 0;
        return owner != NetId && !Core.RefereeHolder.IsSameTeam(owner, NetId, strongOnly: false);
    }

    private void Hit(HealthController victim)
    {
        // The victims that StopAura collects may have died or gone since they were last found.
        if (!victim.Exists() || victim.IsDead())
            return;

        victim.TakeDamage((int)Get(Damage), SceneObject, ChangeHealthOrigin.DamageElectricGauntlets, bypassInvincibility: false, isCritical: false);
        RpcPlayElectricDamage(victim.SceneObject);
    }

    /// <summary>Ends the aura. Enemies in it are struck once more, except those whom lightning has hit in this tick.</summary>
    private void StopAura()
    {
        // A fall during the cooldown passes this test too and starts the cooldown anew.
        if (!IsServer || (!_isActive && !_isRecovering))
            return;

        (_isActive, _isRecovering, _cooldownEnd) = (false, true, Tick + GetTicks(Cooldown));
        // Whoever was hit in this tick is due exactly TicksBetweenHits later and is left out. The
        // array is needed because the dictionary is cleared before the hits, so that a nested call
        // finds nobody left to strike.
        var rest = _inside.Where(near => near.Value != Tick + TicksBetweenHits).Select(static near => near.Key).ToArray();
        _inside.Clear();
        foreach (var victim in rest)
            Hit(victim);

        RpcHideAura();
    }

    private void OnRpcShowAura()
    {
        // Each client judges friend or enemy from its own player; without a started one, the aura
        // shows as not friendly.
        var own = MainPlayer is { IsStarted: true } ? MainPlayer.Behaviour : null;
        var isFriend = own.Exists() && (own.NetId == NetId || Core.RefereeHolder.IsSameTeam(own.NetId, NetId, strongOnly: false));
        SceneObject.StartEffect(EffectType.ElectricGauntlets, Get(Duration), Get(Radius), isFriend, NetId);
    }

    private void OnRpcHideAura() => SceneObject.StopEffect(EffectType.ElectricGauntlets);

    private void OnRpcPlayElectricDamage(SceneObject? victim)
    {
        if (victim.Exists())
            victim.StartEffect(EffectType.ElectricGauntletsDamage);
    }
}
