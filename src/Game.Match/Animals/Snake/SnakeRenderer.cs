/*
 * Animates the snake's strike by blending an extra animator layer over the special's animation.
 * ShowSpecialAnim and EndSpecialAnim only choose a target weight and a speed through BlendStrike,
 * and UpdateLoop then moves the layer towards that target frame by frame. The end of a strike also
 * starts a routine that finishes the special's animation and brings the weapons back.
 */
using Engine.Animation;
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the snake: it coils up while it aims, then its head shoots out as far as the strike reaches.</summary>
public sealed partial class SnakeRenderer : CharacterRenderer
{
    private const string Pounce = "Pounce";
    private const string StrikeLayer = "Strike";
    private const float SecondsToComeBack = 0.2f;
    private const float SecondsToTakeWeapons = 0.5f;

    /// <summary>Weight of the strike animation for the shortest strike. It is 1 for the longest.</summary>
    private const float ShortestReach = 0.35f;

    private static readonly AnimatorName ActiveAim = "ActiveAim";
    private static readonly AnimatorName CancelActive = "CancelActive";

    [Field] private CameraShakeData? _camShake;
    [Field] private PooledParticleSystem? _hiss;

    private int _strikeLayer;
    private float _weight;
    private float _targetWeight;
    private float _weightSpeed;
    /// <summary>
    /// Set by ShowSpecialAnim and cleared by EndSpecialAnim or ResetState, so a repeated start or
    /// end of the same strike changes nothing in the animation.
    /// </summary>
    private bool _isStriking;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        if (_isStriking || properties.Name != Pounce)
            return;

        IsAimingSpecial = false;
        _isStriking = true;
        Weapons.ForceHideAllWeapons();
        // A trigger left set by an earlier strike could end this animation as soon as it starts.
        ResetTrigger(EndSpecialTrigger);
        PlayState(SpecialParam, SpecialLayerIndex);
        // A range of 0 gives a weight of 0.35, 0.5 gives 0.675 and 1 gives 1. The lower limit on
        // the duration keeps BlendStrike from dividing by zero.
        BlendStrike(float.Lerp(ShortestReach, 1, properties.Range), MathF.Max(properties.Duration, 0.08f));
        _hiss.Begin();
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        // Stands before the check below, so the local player's shake does not depend on a strike
        // being shown.
        if (properties.IsLocalPlayer && _camShake.Exists())
            _camShake.Play(Transform);

        if (!_isStriking)
            return;

        _isStriking = false;
        BlendStrike(0, SecondsToComeBack);
        StartRoutine(ComeBack());
    }

    public override void UpdateLoop()
    {
        base.UpdateLoop();
        // Exact comparison works here because the last step assigns the target itself.
        if (_weight == _targetWeight || !IsUsable || _strikeLayer < 0)
            return;

        var step = _weightSpeed * Runtime.Current.Time.Delta;
        // Lands on the target instead of passing it. From 0 to 0.675 at 2.7 per second, frames of
        // 0.1 seconds give 0.27 and 0.54, then the remaining 0.135 is less than a step and the
        // weight becomes 0.675.
        _weight = MathF.Abs(_targetWeight - _weight) <= step ? _targetWeight : _weight + MathF.CopySign(step, _targetWeight - _weight);
        CharAnimator!.SetLayerWeight(_strikeLayer, _weight);
    }

    public override void ResetState()
    {
        base.ResetState();
        _isStriking = false;
        // Practically immediate, but not zero, since BlendStrike divides by the time.
        BlendStrike(0, 0.01f);
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        // A negative index makes UpdateLoop return early, which is why it can use the animator
        // without a null check.
        _strikeLayer = CharAnimator.Exists() ? CharAnimator.GetLayerIndex(StrikeLayer) : -1;
        if (_strikeLayer >= 0)
            CharAnimator!.SetLayerWeight(_strikeLayer, 0);
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyMidReactionDelay);

    /// <summary>Draws the head back before the special's animation ends, then shows the weapons again.</summary>
    private IEnumerable<Wait> ComeBack()
    {
        yield return Wait.Seconds(SecondsToComeBack);
        SetTrigger(EndSpecialTrigger);
        yield return Wait.Seconds(SecondsToTakeWeapons);
        Weapons.ShowAllWeapons();
    }

    /// <summary>
    /// The speed follows from the current weight, so a blend that interrupts another still takes
    /// the given time: from 0.675 to 0 in 0.2 seconds is 3.375 per second. The time must be above
    /// zero.
    /// </summary>
    private void BlendStrike(float weight, float seconds) =>
        (_targetWeight, _weightSpeed) = (weight, MathF.Abs(weight - _weight) / seconds);

    protected override void AimSpecial(bool isAiming)
    {
        if (isAiming)
        {
            Weapons.ForceHideAllWeapons();
            ResetTrigger(CancelActive);
            PlayState(ActiveAim, SpecialLayerIndex);
        }
        else
        {
            Weapons.ShowAllWeapons();
            SetTrigger(CancelActive);
        }
    }
}
