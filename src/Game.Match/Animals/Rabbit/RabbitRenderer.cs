/*
 * Drives two separate animations that both hide the weapons and give them back later. A special
 * hop hides them and restarts a timed routine, so hops in quick succession share one hidden phase.
 * The passive jump passes through preparing and jumping, told apart by two flags and by the Range
 * of the incoming properties, while JumpRenderer receives the same calls.
 */
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the rabbit: low hops for its special and high jumps over obstacles, both without weapons in its hands.</summary>
public sealed partial class RabbitRenderer : CharacterRenderer
{
    private const string Hop = "MiniDash";
    private const int TicksInARow = 10;
    private const float SecondsOfHop = 0.5f;
    private const float SecondsAfterLanding = 0.35f;

    [Field] private PooledParticleSystem? _hop;
    [Field] private JumpRenderer _jumpRenderer = null!;

    private Routine _showWeapons;
    /// <summary>
    /// Starts this low so that a first hop at tick 0 counts as new: 0 is not below -10 + 10, so the
    /// weapons get hidden.
    /// </summary>
    private int _lastHop = -TicksInARow;
    private bool _isPreparing;
    private bool _isJumping;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name != Hop || !SceneObject.ActiveInHierarchy)
            return;

        // The weapons are still hidden from the hop before.
        if (properties.Detail < _lastHop + TicksInARow)
            _showWeapons.Stop();
        else
            Weapons.ForceHideAllWeapons();

        _lastHop = properties.Detail;
        _showWeapons = StartRoutine(Weapons.WaitAndShowAllWeapons(SecondsOfHop));
        _hop.Begin();
        base.ShowSpecialAnim(properties);
    }

    public override void ShowPassiveAnim(SpecialProperties properties)
    {
        _jumpRenderer.ShowPassiveAnim(properties);
        // A negative Range calls the preparation off and returns the weapons at once. Otherwise
        // only the first call starts the animation, and repeats just reach the JumpRenderer.
        if (properties.Range < 0)
        {
            if (_isPreparing)
                Weapons.ShowAllWeapons();

            _isPreparing = false;
            SetTrigger(PassiveEndTrigger);
        }
        else if (!_isPreparing)
        {
            _isPreparing = true;
            Weapons.ForceHideAllWeapons();
            ResetTrigger(PassiveEndTrigger);
            base.ShowPassiveAnim(properties);
        }
    }

    public override void EndPassiveAnim(SpecialProperties properties)
    {
        _jumpRenderer.EndPassiveAnim(properties);
        if (properties.Range != 0)
        {
            // A nonzero Range turns preparing into jumping. The later call with Range 0 returns
            // the weapons only if this flag was set.
            _isJumping = _isPreparing;
            _isPreparing = false;
            PlayPassiveEnd();
        }
        else if (_isJumping)
        {
            _isJumping = false;
            StartRoutine(Weapons.WaitAndShowAllWeapons(SecondsAfterLanding));
        }
    }

    public override void ResetState()
    {
        base.ResetState();
        _jumpRenderer.Ground();
        (_isPreparing, _isJumping, _lastHop) = (false, false, -TicksInARow);
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyMidReactionDelay);
}
