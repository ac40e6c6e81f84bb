using Game.Match.Effects;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the owl: it opens its wings and darkness spreads from them.</summary>
public sealed partial class OwlRenderer : CharacterRenderer
{
    private const float SecondsToTakeWeapons = 0.6f;

    [Field] private PooledParticleSystem? _activeVFX;
    [Field] private PooledParticleSystem? _passiveVFX;

    public override void ShowAimAnim(SkillProfile? skillProfile, bool isCancelling)
    {
        base.ShowAimAnim(skillProfile, isCancelling);
        if (IsSpecial(skillProfile))
            Weapons.EmptyHands(true);
    }

    public override void HideAimAnim(SkillProfile? skillProfile)
    {
        base.HideAimAnim(skillProfile);
        if (IsSpecial(skillProfile))
            Weapons.EmptyHands(false);
    }

    public override void CancelAimAnim(SkillProfile? skillProfile)
    {
        if (IsSpecial(skillProfile))
            Weapons.EmptyHands(false);
    }

    /// <summary>The owl's passive is shown only here, since it has no animation.</summary>
    public override void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        if (effect == EffectType.OwlPassive)
            _passiveVFX.Begin();
        else
            base.StartEffect(effect, durationInSeconds, objects);
    }

    public override void ShowPassiveAnim(SpecialProperties properties)
    {
    }

    /// <summary>The owl takes its weapons again soon after the start, since it can fight in the darkness.</summary>
    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        _activeVFX.Begin();
        Weapons.EmptyHands(true);
        ResetTrigger(EndSpecialTrigger);
        base.ShowSpecialAnim(properties);
        Weapons.FillHands(SecondsToTakeWeapons);
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        _activeVFX.End();
        SetTrigger(EndSpecialTrigger);
        Weapons.EmptyHands(false);
    }

    public override void ShowDizzyAnim()
    {
        base.ShowDizzyAnim();
        _activeVFX.End();
    }

    public override void OnDeath()
    {
        base.OnDeath();
        _activeVFX.End();
    }

    private static bool IsSpecial(SkillProfile? skill) => skill is { SubCategory: SkillSubCategory.AbilitySystemSpecial };
}
