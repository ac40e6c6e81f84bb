/*
 * Runs a one-way sequence of states on the server, from Ready through Reviving and Invulnerable to
 * Spent. The health component's OnWillDie event starts it through Revive, and FixedUpdateLoop
 * moves it on once the tick has passed _stateEnd; a skill used by the wearer can end the
 * invulnerability sooner. What Revive sets and locks is released in two steps, by EndRevive and
 * EndInvincibility. Clients do not follow the state: they only show what the two client calls and
 * the effect calls bring.
 */
using Engine.Network;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Objects;

namespace Game.Match.Items;

/// <summary>Saves its wearer from one death: the wearer falls, gets up again after a moment, and is invulnerable for another.</summary>
[ItemAttr(Healing, Invulnerability, Stun)]
public sealed partial class ItemDefibrillatorVestController : BaseItemController, IGameFixedUpdateObserver, ISkill
{
    [Dependency] private partial LayerNames LayerNames { get; }

    private const string Healing = "revive_on_death_healing_percent";
    private const string Invulnerability = "revive_on_death_invulnerability_duration";
    private const string Stun = "revive_on_death_stun_duration";

    private HealthController _health = null!;
    private MovementController _movement = null!;
    private GameInventoryController _inventory = null!;
    private State _state;
    /// <summary>
    /// The last tick of a timed state, which ends in the first update after it: a stun of 60 ticks
    /// from tick 100 gives 160, and EndRevive runs at 161. Ready and Spent have no time limit.
    /// </summary>
    private int _stateEnd;

    private enum State
    {
        Ready,
        Reviving,
        Invulnerable,
        Spent,
    }

    /// <summary>On the server, whether the vest can still revive its wearer.</summary>
    public bool CanBeUsed => _state != State.Spent;

    public void FixedUpdateLoop()
    {
        if (!IsServer || Tick <= _stateEnd)
            return;

        if (_state == State.Reviving)
            EndRevive();
        else if (_state == State.Invulnerable)
            EndInvincibility();
    }

    /// <summary>Ends the invulnerability when the wearer attacks.</summary>
    public void OnSkillUsed(SkillProfile skillProfile, InventorySlotType slot, int tick)
    {
        if (IsServer && _state == State.Invulnerable)
            EndInvincibility();
    }

    protected override void AwakeCallback()
    {
        _health = GetComponent<HealthController>()!;
        _movement = GetComponent<MovementController>()!;
        _inventory = GetComponent<GameInventoryController>()!;
    }

    protected override void StartServerCallback() => _health.OnWillDie += Revive;

    protected override void OnDestroy()
    {
        _health.OnWillDie -= Revive;
        base.OnDestroy();
    }

    [ClientCall(LastsUntil = nameof(RpcEndReviveAnim))] private partial void RpcStartReviveAnim();

    [ClientCall] private partial void RpcEndReviveAnim();

    private void Revive()
    {
        // The state never returns to Ready, so a second death, even during the revival, does not
        // start another.
        if (_state != State.Ready)
            return;

        (_state, _stateEnd) = (State.Reviving, Tick + GetTicks(Stun));
        // Stays set until EndRevive has healed the wearer, so it covers the whole time on the
        // ground.
        _health.CantDie = true;
        _health.ResetMaxHealth();
        _health.HealAmount(1, ChangeHealthOrigin.HealReviveOnDeath, force: true);
        _health.SetInvincible(true);
        Fall();
        // Both locks carry the SelfDefibrillator origin, and EndRevive must unlock with the same
        // one. The knock-back lock and the invincibility last longer, until EndInvincibility.
        _inventory.LockInventory(LockOrigin.SelfDefibrillator, -1, int.MaxValue);
        _movement.LockMovement(LockOrigin.SelfDefibrillator, -1, int.MaxValue);
        _movement.AddKnockBackLock();
        RpcStartReviveAnim();
    }

    /// <summary>
    /// Counts the invulnerability from the planned end of the stun, not from the present tick, so a
    /// late update does not lengthen it: an end at 160 and 90 more ticks give 250.
    /// </summary>
    private void EndRevive()
    {
        (_state, _stateEnd) = (State.Invulnerable, _stateEnd + GetTicks(Invulnerability));
        _health.HealPercent(Get(Healing), ChangeHealthOrigin.HealReviveOnDeath, force: true);
        _health.CantDie = false;
        _health.NotifyReviveObservers(ChangeHealthOrigin.HealReviveOnDeath);
        _inventory.UnlockInventory(LockOrigin.SelfDefibrillator, 0);
        _movement.UnlockMovement(LockOrigin.SelfDefibrillator, 0);
        RpcEndReviveAnim();
    }

    private void EndInvincibility()
    {
        // Both callers check for Invulnerable first, so leaving that state here makes sure that
        // the knock-back lock is removed only once, whether time or an attack ended it.
        _state = State.Spent;
        _health.SetInvincible(false);
        _movement.RemoveKnockBackLock();
        RpcStopEffect(EffectType.SelfDefibrillatorInvincibility);
    }

    /// <summary>Lays the wearer down like a knocked-down player, but without the need for help.</summary>
    private void Fall()
    {
        foreach (var part in SceneObject.Each<IHealth>())
            part.OnGround(null);

        SceneObject.Layer = LayerNames.Find("Default");
        foreach (var part in SceneObject.Each<IReviveOnDeath>())
            part.OnReviveOnDeathUsed();
    }

    private void OnRpcStartReviveAnim()
    {
        // A server that is also a client has already run Fall in Revive; running it again would
        // notify the wearer's components twice.
        if (!IsServer)
            Fall();

        ShowUI(false);
        SceneObject.StartEffect(EffectType.SelfDefibrillatorDeath);
    }

    private void OnRpcEndReviveAnim()
    {
        ShowUI(true);
        SceneObject.StopEffect(EffectType.SelfDefibrillatorDeath);
        SceneObject.StartEffect(EffectType.SelfDefibrillatorRevive);
        // Unlike the other effects, this one is not stopped by a client call of this class but by
        // RpcStopEffect in EndInvincibility.
        SceneObject.StartEffect(EffectType.SelfDefibrillatorInvincibility);
    }

    private void ShowUI(bool isVisible)
    {
        if (GetComponent<PlayerRendererController>() is { Renderer: var shown } && shown.Exists())
            shown.Label.SetPlayerUIVisible(isVisible);
    }
}
