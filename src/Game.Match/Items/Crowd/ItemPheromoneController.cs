/*
 * Runs a timed aura on the server. OnSpecialUsed opens the aura and starts the cooldown; then
 * FixedUpdateLoop lets Catch lock enemies within the radius while the aura lasts, and Hold turns
 * them towards the wearer until their lock ends. The tick fields and the list of affected players
 * carry the state from one tick to the next. Clients only receive the effects.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Visibility;
using Game.Match.Weapons;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Items;

/// <summary>After its wearer's special, enemies who come near stand still for a while and look at the wearer.</summary>
[ItemAttr(Radius, Lock, Cooldown, Aura)]
public sealed partial class ItemPheromoneController : BaseItemController, IGameFixedUpdateObserver, ISpecialServer, IHealth
{
    [Dependency] private partial GameCore Core { get; }

    private const string Radius = "push_to_self_radius";
    private const string Lock = "push_to_self_duration";
    private const string Cooldown = "push_to_self_cooldown";
    private const string Aura = "push_to_self_aura_duration";

    /// <summary>The affected players, with the tick at which the effect began.</summary>
    private readonly List<(PlayerController Player, int Tick)> _affected = [];

    private HitController _hits = null!;
    private int _nextUseTick;
    /// <summary>
    /// The last tick of the aura, included in it. The start value of -1 keeps the aura closed until
    /// the first special.
    /// </summary>
    private int _auraEnd = -1;
    /// <summary>
    /// True from the start of a cooldown until its ready effect has been sent, so that the effect
    /// is sent once and not on every later tick.
    /// </summary>
    private bool _isRecovering;

    public void OnSpecialUsed(SpecialGameInput specialGameInput, SkillProfile skill)
    {
        if (Tick < _nextUseTick)
            return;

        _auraEnd = Tick + GetTicks(Aura);
        _nextUseTick = Tick + GetTicks(Cooldown);
        _isRecovering = true;
        RpcShowActivation();
    }

    /// <summary>
    /// Closes the aura early. Players already caught stay held, and the cooldown goes on.
    /// </summary>
    public void OnFall() => _auraEnd = -1;

    public void FixedUpdateLoop()
    {
        if (!IsServer)
            return;

        if (Tick <= _auraEnd)
            Catch();

        // Runs outside the aura as well, because a player caught on its last tick must still be
        // turned for the whole lock.
        Hold();
        if (!_isRecovering || Tick <= _nextUseTick)
            return;

        _isRecovering = false;
        RpcStartEffect(EffectType.PheromoneReady, 0);
    }

    protected override void AwakeCallback() => _hits = SceneObject.GetOrAddComponent<HitController>();

    /// <summary>
    /// The match begins with a full cooldown, so a special used before its end opens no aura.
    /// </summary>
    protected override void StartServerCallback()
    {
        _nextUseTick = Tick + GetTicks(Cooldown);
        _isRecovering = true;
    }

    [ClientCall] private partial void RpcShowActivation();

    private void Catch()
    {
        // The mask is set before each check, because the hit controller may be one that the object
        // already had and that other code uses with another mask.
        _hits.SetCollisionMask(GameplayHelper.PlayerDamageMask);
        var count = _hits.CheckHitColliders(Get(Radius), NetId, Tick - Lerp, GameplayHelper.ObstacleMask, reduceHitRadiusOnObstacle: false);
        foreach (var hit in _hits.HittingInfo.AsSpan(0, count))
        {
            if (hit.HitCollider.GetComponent<PlayerController>() is not { } player || !IsWeak(player) || IsCaught(player))
                continue;

            var ticks = GetTicks(Lock);
            player.GetComponent<GameInventoryController>()!.LockInventory(LockOrigin.PheromoneEssence, ticks, int.MaxValue);
            player.GetComponent<MovementController>()!.LockMovement(LockOrigin.PheromoneEssence, ticks, int.MaxValue);
            _affected.Add((player, Tick));
        }
    }

    /// <summary>
    /// Keeps a player who stays in the radius from being locked anew on every tick.
    /// </summary>
    private bool IsCaught(PlayerController player)
    {
        foreach (var (caught, _) in _affected)
        {
            if (caught == player)
                return true;
        }

        return false;
    }

    private void Hold()
    {
        // Goes backwards, because removing an entry shifts those behind it, which have been
        // handled already.
        for (var i = _affected.Count - 1; i >= 0; i--)
        {
            var (player, tick) = _affected[i];
            // With a lock of 20 ticks, a player caught at tick 100 is turned up to tick 120 and
            // removed at 121. Catch runs before Hold, so an open aura can catch the player again
            // from tick 122.
            if (player.Exists() && Tick - tick <= GetTicks(Lock))
                player.AdjustOrientation((Transform.Position - player.Transform.Position).ToVector2(), force: true);
            else
                _affected.RemoveAt(i);
        }
    }

    /// <summary>
    /// A player without a health component does not qualify, whereas a missing visibility or status
    /// component is no obstacle.
    /// </summary>
    private bool IsWeak(PlayerController player) =>
        !Core.RefereeHolder.IsSameTeam(player.NetId, NetId, strongOnly: false)
        && player.GetComponent<HealthController>() is { } health
        && !health.IsDead()
        && player.GetComponent<VisibilityController>()?.HasType(VisibilityType.Barrel) != true
        && !player.GetComponent<BarrelController>().Exists()
        && !player.SceneObject.IsImmune
        && !player.SceneObject.IsDodging
        && player.GetComponent<PlayerStatusController>() is not { Status: PlayerStatus.UnderWater or PlayerStatus.Flying };

    private void OnRpcShowActivation() => SceneObject.StartEffect(EffectType.PheromoneActivation, 0, Get(Radius));
}
