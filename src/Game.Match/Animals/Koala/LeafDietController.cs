/*
 * Decides on the server at each fixed update whether the player can eat. When the answer changes,
 * the bite timer restarts and RpcEat tells the clients, where OnRpcEat starts or stops the
 * passive. The biome and damage callbacks only record state that the next update reads.
 */
using Engine.Network;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Heals the player gradually in bushes, after a moment without damage.</summary>
public sealed partial class LeafDietController : GameNetworkBehaviour, IGameFixedUpdateObserver, IBiomeObserver, IHealth
{
    /// <summary>Share of the maximum health to restore at a time.</summary>
    [Field] private float _healAmountPercent = 0.025f;

    [Field] private float _secondsBetweenBites = 1;
    [Field] private float _secondsAfterDamage = 3;

    private HealthController _health = null!;
    private int _peaceTick;
    private int _nextBiteTick;
    private bool _isInBush;
    private bool _isEating;

    public void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome) => _isInBush = newBiome.IsBush();

    /// <summary>
    /// A further hit starts the wait anew instead of adding to it.
    /// </summary>
    void IHealth.OnTookDamage(int damage, int shield, ChangeHealthOrigin origin) => _peaceTick = Tick + ToTicksFromSeconds(_secondsAfterDamage);

    public void FixedUpdateLoop()
    {
        if (!IsServer)
            return;

        var canEat = _isInBush && Tick >= _peaceTick && !_health.IsDead() && !_health.IsFullHp;
        if (canEat != _isEating)
        {
            _isEating = canEat;
            // The first bite comes a full interval after eating starts, so stepping briefly into a
            // bush heals nothing.
            _nextBiteTick = Tick + ToTicksFromSeconds(_secondsBetweenBites);
            RpcEat(canEat);
        }

        if (canEat && Tick >= _nextBiteTick)
            Bite();
    }

    protected override void AwakeCallback() => _health = GetComponent<HealthController>()!;

    [ClientCall(LastsUntil = nameof(RpcEat))] private partial void RpcEat(bool isEating);

    private void Bite()
    {
        _nextBiteTick = Tick + ToTicksFromSeconds(_secondsBetweenBites);
        // The cast drops the fraction: 0.025 of a maximum health of 100 is 2.5, which heals 2.
        _health.HealAmount((int)(_healAmountPercent * _health.MaxHealth), ChangeHealthOrigin.HealAutoPassive, force: false);
    }

    private void OnRpcEat(bool isEating)
    {
        if (isEating)
            SceneObject.StartPassive(new SpecialProperties("LeafDiet"));
        else
            SceneObject.StopPassive(new SpecialProperties("LeafDiet"));
    }
}
