/*
 * Keeps a player's poisons on the server, ordered by damage, and lets only the first one hurt.
 * AddPoison fills the list. FixedUpdateLoop drops expired entries, then deals the next hit through
 * Hurt or, once the list has emptied, ends the effect through ClearAllPoisons. Certain kinds of
 * healing, OnFall and OnRespawn clear the list early, while clients only start and stop the visual
 * effect.
 */
using Engine.Network;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Health;

/// <summary>Damages a poisoned player once a second, by the strongest of their poisons only.</summary>
public sealed partial class PoisonStackController : GameNetworkBehaviour, IGameFixedUpdateObserver, IHealth
{
    private const int DamageTickRate = 20;

    /// <summary>The player's poisons, the strongest first.</summary>
    private readonly List<Poison> _poisons = [];

    private HealthController? _healthController;
    /// <summary>
    /// Kept when the poisons are cleared, so a new poison cannot hurt within 20 ticks of the last
    /// hit from an old one.
    /// </summary>
    private int _lastPoisonAppliedTick;
    private bool _hasPoisonFxStarted;

    public void FixedUpdateLoop()
    {
        if (!IsServer || _poisons.Count == 0)
            return;

        // Expiry comes before damage, so a poison of 60 ticks added at tick 100 is gone at tick
        // 160 and deals no hit then. Walking backwards keeps the remaining indices valid after a
        // removal.
        for (var i = _poisons.Count - 1; i >= 0; i--)
        {
            if (Tick >= _poisons[i].EndTick)
                _poisons.RemoveAt(i);
        }

        if (_poisons.Count == 0)
            ClearAllPoisons();
        else if (Tick - _lastPoisonAppliedTick >= DamageTickRate)
            Hurt(_poisons[0]);
    }

    /// <summary>Poisons the player, on the server.</summary>
    public void AddPoison(int damage, SceneObject? attacker, int tickDuration, ChangeHealthOrigin origin)
    {
        if (!ServerOnly() || !_healthController.Exists())
            return;

        // Inserting before the first poison that is no stronger keeps the order without sorting: 3
        // added to 5, 3 gives 5, new 3, old 3. If all are stronger, FindIndex gives -1 and the new
        // one goes last.
        var place = _poisons.FindIndex(other => other.Damage <= damage);
        _poisons.Insert(place < 0 ? _poisons.Count : place, new Poison(damage, attacker, origin, Tick + tickDuration));
    }

    public void ClearAllPoisons()
    {
        if (!ServerOnly())
            return;

        _poisons.Clear();
        // The effect starts with the first hit, so a poison that ended before it has nothing to
        // stop on the clients.
        if (!_hasPoisonFxStarted)
            return;

        _hasPoisonFxStarted = false;
        RpcStopPoisonEffectOnClient();
    }

    void IHealth.OnHealed(ChangeHealthOrigin origin)
    {
        if (origin == ChangeHealthOrigin.HealItemDoctorsCoat || origin.IsHealConsumable())
            Recover();
    }

    void IHealth.OnFall() => Recover();

    void IHealth.OnRespawn() => Recover();

    protected override void AwakeCallback() => _healthController = GetComponent<HealthController>();

    [ClientCall(LastsUntil = nameof(RpcStopPoisonEffectOnClient))] private partial void RpcStartPoisonEffectOnClient();

    [ClientCall] private partial void RpcStopPoisonEffectOnClient();

    private void OnRpcStartPoisonEffectOnClient()
    {
        foreach (var observer in SceneObject.Each<IEffect>())
            observer.StartEffect(EffectType.SnakePoisonFangs, 0);
    }

    private void OnRpcStopPoisonEffectOnClient()
    {
        foreach (var observer in SceneObject.Each<IEffect>())
            observer.StopEffect(EffectType.SnakePoisonFangs);
    }

    private void Hurt(Poison poison)
    {
        if (!_hasPoisonFxStarted)
        {
            _hasPoisonFxStarted = true;
            RpcStartPoisonEffectOnClient();
        }

        _lastPoisonAppliedTick = Tick;
        _healthController!.TakeDamage(poison.Damage, poison.Attacker, poison.Origin, bypassInvincibility: true, isCritical: false);
    }

    private void Recover()
    {
        if (IsServer)
            ClearAllPoisons();
    }

    private readonly record struct Poison(int Damage, SceneObject? Attacker, ChangeHealthOrigin Origin, int EndTick);
}
