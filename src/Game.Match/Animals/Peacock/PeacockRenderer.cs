using System.Numerics;
using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>The peacock shows off or hangs its head, as it feels; when it fans out its tail, a stream of eyes comes from it.</summary>
public sealed partial class PeacockRenderer : CharacterRenderer
{
    private const float SecondsToTakeWeapon = 0.38f;

    /// <summary>Within that time a special begins, or it was refused.</summary>
    private const float SecondsToBegin = 0.4f;

    private static readonly AnimatorName AimingActive = "AimingActive";
    private static readonly AnimatorName PassiveStates = "PassiveStates";

    private static readonly Color Stream = new(0.16f, 0.85f, 0.7f, 0.8f);

    /// <summary>Marks the ground in front of the tail.</summary>
    [Field] private GroundHint _stream = null!;

    /// <summary>They fly one unit far.</summary>
    [Field] private PooledParticleSystem _eyes = null!;

    [Field] private PooledParticleSystem? _graceful;
    [Field] private PooledParticleSystem? _shameful;

    private MesmerizeController? _mesmerize;
    private Tween _takesWeapon;
    private bool _isShowingOff;
    private bool _isStreamShown;

    public override void UpdateLoop()
    {
        base.UpdateLoop();
        if (!_mesmerize.Exists())
            _mesmerize = GetComponentInParent<MesmerizeController>(includeInactive: true);

        ShowStream(_mesmerize is { IsActive: true } && !IsDead);
    }

    public override void ShowAimAnim(SkillProfile? skillProfile, bool isCancelling)
    {
        base.ShowAimAnim(skillProfile, isCancelling);
        if (skillProfile is not { SubCategory: SkillSubCategory.Mesmerize } || _isShowingOff)
            return;

        if (isCancelling)
        {
            TakeWeapon(0);
            return;
        }

        _takesWeapon.Kill();
        SetBool(AimingActive, true);
        WeaponObj.SetActive(false);
    }

    public override void HideAimAnim(SkillProfile? skillProfile)
    {
        base.HideAimAnim(skillProfile);
        if (skillProfile is { SubCategory: SkillSubCategory.Mesmerize } && !_isShowingOff)
            TakeWeapon(SecondsToBegin);
    }

    public override void CancelAimAnim(SkillProfile? skillProfile)
    {
        base.CancelAimAnim(skillProfile);
        if (!_isShowingOff && !_takesWeapon.IsAlive)
            TakeWeapon(0);
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        _isShowingOff = true;
        _takesWeapon.Kill();
        SetBool(AimingActive, true);
        WeaponObj.SetActive(false);
        ResetTrigger(EndSpecialTrigger);
        ForceFollowPlayerRotation = true;
        base.ShowSpecialAnim(properties);
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        _isShowingOff = false;
        ForceFollowPlayerRotation = false;
        SetTrigger(EndSpecialTrigger);
        TakeWeapon(SecondsToTakeWeapon);
    }

    /// <summary>Its name says how the peacock feels.</summary>
    public override void ShowPassiveAnim(SpecialProperties properties)
    {
        var posture = Enum.TryParse<PeacockPosture>(properties.Name, out var known) ? known : PeacockPosture.Neutral;
        SetInteger(PassiveStates, (int)posture);
        Show(_graceful, posture == PeacockPosture.Graceful);
        Show(_shameful, posture == PeacockPosture.Shameful);

        static void Show(PooledParticleSystem? effect, bool isShown)
        {
            if (isShown)
                effect.Begin();
            else
                effect.End();
        }
    }

    public override void OnDeath()
    {
        base.OnDeath();
        ShowStream(false);
        _graceful.End();
        _shameful.End();
    }

    public override void ResetState()
    {
        base.ResetState();
        ShowStream(false);
        (_mesmerize, _isShowingOff) = (null, false);
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyMidReactionDelay);

    private void TakeWeapon(float seconds)
    {
        _takesWeapon.Kill();
        _takesWeapon = Tween.After(seconds, () =>
        {
            SetBool(AimingActive, false);
            WeaponObj.SetActive(true);
        }).For(Transform);
    }

    private void ShowStream(bool isShown)
    {
        if (isShown)
        {
            var player = _mesmerize!.Transform;
            _stream.ShowArrow(player.Position, Engine.Rotation.YawOf(player.Forward), _mesmerize.Reach, _mesmerize.Extent);
            _stream.Paint(Stream);
            _eyes.Transform.LocalScale = new Vector3(1, 1, _mesmerize.Reach);
        }

        if (_isStreamShown == isShown)
            return;

        _isStreamShown = isShown;
        if (isShown)
        {
            _eyes.Play();
        }
        else
        {
            _eyes.End();
            _stream.Hide();
        }
    }
}
