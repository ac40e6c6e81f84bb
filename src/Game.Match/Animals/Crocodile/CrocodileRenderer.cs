/*
 * Animates the jaws and the drifting pose, and fades the crocodile in and out. Open and Close
 * handle aiming and biting, while ShowPassiveAnim and EndPassiveAnim handle invisibility. Both
 * sides empty the hands, so _isBiting and _isHiding record who still needs them empty, and the
 * weapons return only when neither does. The _fading tween holds either the delay before a fade or
 * the fade itself, and is killed before another takes over.
 */
using Engine.Animation;
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the crocodile: it opens its jaws while aiming and bites. In water it drifts like a log.</summary>
public sealed partial class CrocodileRenderer : CharacterRenderer
{
    private const int BiteEnds = 1;
    private const string Invisibility = "Invisibility";
    private const float SecondsToSwallow = 0.18f;
    private const float OpacityWhenCloaked = 0.675f;

    /// <summary>Depth in water in world units, at which only the eyes and nostrils are visible.</summary>
    private const float LyingDepth = 0.5f;

    private static readonly AnimatorName ActiveAim = "ActiveAim";
    private static readonly AnimatorName ActiveMain = "ActiveMain";
    private static readonly AnimatorName ActionEnd = "ActionEnd";
    private static readonly AnimatorName ActionExit = "ActionExit";
    private static readonly AnimatorName PassiveDrift = "PassiveDrift";
    private static readonly AnimatorName EndPassive = "EndPassive";

    [Field] private CameraShakeData? _camShake;
    [Field] private InvisibilityCircleRenderer _invisibilityCircleRenderer = null!;

    private Tween _fading;
    /// <summary>
    /// Kept from ShowPassiveAnim because Vanish runs later and needs its radius and duration.
    /// </summary>
    private SpecialProperties _hiding;
    private bool _isHiding;
    /// <summary>
    /// True from the start of aiming, not just during the bite, until Close.
    /// </summary>
    private bool _isBiting;

    public override float WaterYOffset => LyingDepth;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        IsAimingSpecial = false;
        if (properties.Detail != BiteEnds)
        {
            Open(ActiveMain);
            return;
        }

        Close(ActionEnd);
        if (properties.IsLocalPlayer && _camShake.Exists())
            _camShake.Play(Transform);
    }

    public override void ShowPassiveAnim(SpecialProperties properties)
    {
        if (properties.Name != Invisibility)
            return;

        (_isHiding, _hiding) = (true, properties);
        Drift();
        if (!properties.IsLocalPlayer)
            return;

        _fading.Kill();
        // The player's own view waits for the full duration and then fades for half of it: with 1
        // second, the fade runs from 1 to 1.5 seconds.
        _fading = Tween.After(properties.Duration, Vanish).For(this);
    }

    public override void EndPassiveAnim(SpecialProperties properties)
    {
        if (properties.Name != Invisibility)
            return;

        _isHiding = false;
        SetTrigger(EndPassive);
        // During a bite the hands stay empty; Close gives the weapons back through Swallow.
        if (!_isBiting)
            Weapons.EmptyHands(false);

        _fading.Kill();
        _invisibilityCircleRenderer.Enable(false);
        // Each fade starts from what that viewer saw: 0.675 for the crocodile's own player, 0 for
        // the others. With a duration of 1 second they take 0.5 and 1 second.
        _fading = properties.IsLocalPlayer
            ? Fade(OpacityWhenCloaked, 1, properties.Duration / 2)
            : Fade(0, 1, properties.Duration);
    }

    public override void ResetState()
    {
        base.ResetState();
        // The tween has to stop before the opacity is set, or a running fade would overwrite the
        // 1.
        _fading.Kill();
        _invisibilityCircleRenderer.Enable(false);
        Look.ApplyOpacity(1);
        (_isHiding, _isBiting) = (false, false);
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        _invisibilityCircleRenderer.Enable(false);
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyMidReactionDelay);

    protected override void AimSpecial(bool isAiming)
    {
        if (isAiming)
            Open(ActiveAim);
        else
            Close(ActionExit);
    }

    private void Drift()
    {
        ResetTrigger(EndPassive);
        PlayState(PassiveDrift, PassiveLayerIndex);
        Weapons.EmptyHands(true);
    }

    private void Open(AnimatorName pose)
    {
        _isBiting = true;
        // An end trigger left over from an earlier pose could close the jaws again at once, so
        // both are cleared before the new pose plays.
        ResetTrigger(ActionExit);
        ResetTrigger(ActionEnd);
        PlayState(pose, SpecialLayerIndex);
        Weapons.EmptyHands(true);
    }

    private void Close(AnimatorName trigger)
    {
        // Only the first Close after an Open counts. A second one would set another trigger and
        // start Swallow again.
        if (!_isBiting)
            return;

        _isBiting = false;
        SetTrigger(trigger);
        // A crocodile that is still hidden goes back to the drifting pose with empty hands, so
        // Swallow is not needed.
        if (_isHiding)
            Drift();
        else
            StartRoutine(Swallow());
    }

    private IEnumerable<Wait> Swallow()
    {
        yield return Wait.Seconds(SecondsToSwallow);
        // Checked again after the wait, since a new aim or a dive within those 0.18 seconds needs
        // the hands empty.
        if (!_isBiting && !_isHiding)
            Weapons.EmptyHands(false);
    }

    /// <summary>Fades the crocodile for its own player, who still has to see it.</summary>
    private void Vanish()
    {
        ForceStopWaterEffect(trailOnly: false);
        _invisibilityCircleRenderer.Enable(true);
        _invisibilityCircleRenderer.SetRadius(_hiding.Radius);
        _fading = Fade(1, OpacityWhenCloaked, _hiding.Duration / 2);
    }

    private Tween Fade(float from, float to, float seconds) => Tween.Value(from, to, seconds, Look.ApplyOpacity).For(this);
}
