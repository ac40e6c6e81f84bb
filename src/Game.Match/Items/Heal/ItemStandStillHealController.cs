/*
 * The server checks in each tick whether the wearer may heal, and a single flag tells whether a
 * series of heals is under way. The first tick that allows healing while the flag is clear sets it
 * and schedules the first heal after the start delay; each heal then schedules the next. Damage
 * and shots clear the flag between ticks, and so do specials and passives that move the wearer.
 */
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Weapons;

namespace Game.Match.Items;

/// <summary>Heals its wearer while they stand still. The heals grow over time.</summary>
[ItemAttr(Percentage, StartDelay, DelayBetween)]
public sealed partial class ItemStandStillHealController : BaseItemController, IGameFixedUpdateObserver, IHealth, IShootable, ISpecialServer, IPassiveServer
{
    private const string Percentage = "stand_recover_hp_percentage";
    private const string StartDelay = "stand_recover_hp_start_delay";
    private const string DelayBetween = "stand_recover_hp_delay_between";

    private MovementController _movement = null!;
    private HealthController _health = null!;
    /// <summary>
    /// Null if the wearer has no status controller; the check for flying then stops nothing.
    /// </summary>
    private PlayerStatusController? _status;
    private int _nextHealTick;
    private bool _isHealing;

    public void FixedUpdateLoop()
    {
        if (!IsServer)
            return;

        // Full health ends the series too. Clearing the flag is what lets a later tick schedule
        // the start delay anew.
        if (_health.IsDead() || _movement.IsMoving || _health.IsFullHp || _status is { Status: PlayerStatus.Flying })
        {
            _isHealing = false;
            return;
        }

        if (!_isHealing)
        {
            _isHealing = true;
            _nextHealTick = Tick + GetTicks(StartDelay);
        }

        // With a series begun at tick 100, a start delay of 60 ticks and 30 between heals, the
        // heals come at 160, 190 and 220.
        if (Tick < _nextHealTick)
            return;

        // The percentage is rounded up to a whole number, so 0.025 heals 3 percent.
        _health.HealPercent(MathF.Ceiling(Get(Percentage) * 100), ChangeHealthOrigin.HealStandStillItem, force: false);
        _nextHealTick = Tick + GetTicks(DelayBetween);
    }

    /// <summary>
    /// The amounts are not looked at: a hit that only costs shield interrupts the heals as well.
    /// </summary>
    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin) => _isHealing = false;

    public void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId) => _isHealing = false;

    public void OnSpecialUsed(SpecialGameInput specialGameInput, SkillProfile skill) => OnPassiveUsed(skill.SubCategory);

    /// <summary>Stops the heals after a passive that moves the wearer. Other passives do not interrupt them.</summary>
    public void OnPassiveUsed(SkillSubCategory passive) => _isHealing = !passive.HasMovement();

    protected override void AwakeCallback()
    {
        _movement = GetComponent<MovementController>()!;
        _health = GetComponent<HealthController>()!;
        _status = GetComponent<PlayerStatusController>();
    }
}
