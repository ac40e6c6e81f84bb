using Engine.Animation;
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Items;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>The crocodile opens its jaws as it takes aim and shuts them on whoever is between them.</summary>
public sealed partial class CrocodileRenderer : CharacterRenderer, IPrimalRenderer
{
    private const int BiteEnds = 1;
    private const float SecondsToSwallow = 0.18f;

    /// <summary>Little more than eyes and nostrils shows.</summary>
    private const float LyingDepth = 0.5f;

    private static readonly AnimatorName ActiveAim = "ActiveAim";
    private static readonly AnimatorName ActiveMain = "ActiveMain";
    private static readonly AnimatorName ActionEnd = "ActionEnd";
    private static readonly AnimatorName ActionExit = "ActionExit";

    [Field] private CameraShakeData? _camShake;
    [Field] private PooledParticleSystem? _primalVfx;

    private bool _isBiting;
    private bool _areWeaponsHidden;

    public override float WaterYOffset => LyingDepth;

    public override void ShowAimAnim(SkillProfile? skillProfile, bool isCancelling)
    {
        if (IsAimingLocked)
            return;

        base.ShowAimAnim(skillProfile, isCancelling);
        if (skillProfile is not { SubCategory: SkillSubCategory.ChargedBite })
            return;

        Open(ActiveAim);
    }

    public override void CancelAimAnim(SkillProfile? skillProfile)
    {
        if (skillProfile is { SubCategory: SkillSubCategory.ChargedBite })
            Close(ActionExit);
    }

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        HideAimAnim(skillProfile: null);
        if (properties.Damage != BiteEnds)
        {
            Open(ActiveMain);
            return;
        }

        Close(ActionEnd);
        if (properties.IsLocalPlayer && _camShake.Exists())
            _camShake.Play(Transform);
    }

    public override void ResetState()
    {
        base.ResetState();
        (_isBiting, _areWeaponsHidden) = (false, false);
    }

    public void EffectStarted() => _primalVfx.Begin();

    public void EffectEnd() => _primalVfx.End();

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyMidReactionDelay);

    private void Open(AnimatorName pose)
    {
        _isBiting = true;
        ResetTrigger(ActionExit);
        ResetTrigger(ActionEnd);
        PlayState(pose, SpecialLayerIndex);
        if (_areWeaponsHidden)
            return;

        _areWeaponsHidden = true;
        ForceHideAllWeapons();
    }

    private void Close(AnimatorName trigger)
    {
        if (!_isBiting)
            return;

        _isBiting = false;
        SetTrigger(trigger);
        StartRoutine(TakeWeapons());
    }

    private IEnumerable<Wait> TakeWeapons()
    {
        yield return Wait.Seconds(SecondsToSwallow);
        if (_isBiting || !_areWeaponsHidden)
            yield break;

        _areWeaponsHidden = false;
        ShowAllWeapons();
    }
}
