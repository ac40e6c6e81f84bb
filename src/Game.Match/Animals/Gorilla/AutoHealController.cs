/*
 * Heals on the server in steps, driven by one deadline, _nextTickToHeal. Damage, death and full
 * health push the deadline back by the long first delay, while each heal sets it only the short
 * delay ahead. With the defaults, a hurt player waits 2 seconds, then regains 10% of maximum
 * health every half second.
 */
using Game.Match.Health;
using Game.Match.Simulation;

namespace Game.Match.Animals;

/// <summary>Heals the player gradually after some time without damage.</summary>
public sealed partial class AutoHealController : GameBehaviour, IGameFixedUpdateObserver, IHealth
{
    /// <summary>Share of the maximum health to restore at a time.</summary>
    [Field] private float _healAmountPercent = 0.1f;

    [Field] public int DelayInMilliseconds { get; private set; } = 500;

    [Field] public int DelayFirstTimeInMilliseconds { get; private set; } = 2000;

    private HealthController _health = null!;
    private int _nextTickToHeal;

    public void FixedUpdateLoop()
    {
        if (!GameCore.IsServer)
        {
            Enabled = false;
            this.Destroy();
        }
        else if (_health.IsDead() || _health.IsFullHp)
        {
            // Repeated on every tick in this state, so the first heal after a revival or a loss of
            // health never comes from an old deadline.
            WaitAnew();
        }
        else if (Tick >= _nextTickToHeal)
        {
            _health.HealAmount((int)(_healAmountPercent * _health.MaxHealth), ChangeHealthOrigin.HealAutoPassive, force: false);
            _nextTickToHeal = Tick + ToTicks(DelayInMilliseconds);
        }
    }

    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin) => WaitAnew();

    protected override void StartCallback()
    {
        _health = GetComponent<HealthController>()!;
        WaitAnew();
    }

    private void WaitAnew() => _nextTickToHeal = Tick + ToTicks(DelayFirstTimeInMilliseconds);
}
