/*
 * Translates the phases of the frog's special into animation triggers, weapon handling and the
 * tongue. ShowSpecialAnim sets _isLashingTongue at the start and clears it at the finish;
 * LateUpdate calls Stretch each frame, which reads that flag and either follows the controller's
 * tongue position or pulls the tongue in. The poison aura is shown separately through the passive
 * methods.
 */
using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the frog and its tongue, which pulls it towards a target.</summary>
public sealed partial class FrogRenderer : CharacterRenderer
{
    private const float SecondsToTakeWeapons = 0.5f;

    private static readonly AnimatorName Aiming = "Aiming";
    private static readonly AnimatorName ActiveStart = "ActiveStart";
    private static readonly AnimatorName ActiveHit = "ActiveHit";
    private static readonly AnimatorName ActiveMiss = "ActiveMiss";
    private static readonly AnimatorName ActiveFinish = "ActiveFinish";

    [Field] private Tongue _tongue = null!;
    [Field] private PooledParticleSystem? _splash;

    /// <summary>Effect of the poison, drawn for a radius of two world units.</summary>
    [Field] private PooledParticleSystem? _poison;

    /// <summary>
    /// Looked up by Stretch when first needed, and again if it no longer exists.
    /// </summary>
    private LittleKissController? _kiss;
    private bool _isLashingTongue;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name != LittleKissController.SkillName)
            return;

        switch ((FrogSpecialState)properties.Detail)
        {
            case FrogSpecialState.Start:
                _isLashingTongue = true;
                IsAimingSpecial = false;
                Weapons.EmptyHands(true);
                // A trigger left over from an earlier lash would otherwise end the new one too
                // soon.
                ResetTrigger(ActiveHit);
                ResetTrigger(ActiveFinish);
                PlayState(ActiveStart, SpecialLayerIndex);
                break;
            case FrogSpecialState.TongueHit:
                // The flag stays set after a hit or a miss, so the tongue keeps following its
                // position until the finish.
                SetTrigger(ActiveHit);
                Smack();
                break;
            case FrogSpecialState.PullBack:
                SetTrigger(ActiveMiss);
                break;
            case FrogSpecialState.Finish:
                _isLashingTongue = false;
                SetTrigger(ActiveFinish);
                Weapons.FillHands(SecondsToTakeWeapons);
                break;
        }
    }

    public override void ShowPassiveAnim(SpecialProperties properties)
    {
        if (!_poison.Exists())
            return;

        // The effect is drawn for a radius of two, so a radius of 3 gives a scale of 1.5.
        _poison.Transform.LocalScale = new(properties.Radius * 0.5f);
        _poison.Play();
    }

    public override void EndPassiveAnim(SpecialProperties properties) => _poison.End();

    public override void OnDeath()
    {
        base.OnDeath();
        // Death can come before the finish phase, so the flag is cleared here and the tongue
        // pulled in at once.
        _isLashingTongue = false;
        Stretch();
    }

    protected override void AimSpecial(bool isAiming)
    {
        SetBool(Aiming, isAiming);
        Weapons.EmptyHands(isAiming);
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyLongReactionDelay);

    protected override void LateUpdate()
    {
        base.LateUpdate();
        Stretch();
    }

    private void Stretch()
    {
        if (!_isLashingTongue)
        {
            _tongue.PullIn();
            return;
        }

        if (!_kiss.Exists())
            _kiss = GetComponentInParent<LittleKissController>();

        // Without a controller the tongue's target is the mouth itself.
        _tongue.Reach(_kiss.Exists() ? _kiss.TonguePosition : _tongue.Mouth);
    }

    private void Smack()
    {
        // Relies on the controller that Stretch has found, so there is no splash if none has been
        // found yet.
        if (!_splash.Exists() || !_kiss.Exists())
            return;

        _splash.Transform.Position = _kiss.TonguePosition;
        _splash.Play();
    }
}
