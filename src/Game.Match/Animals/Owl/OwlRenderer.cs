using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the owl: it opens its wings and darkness spreads from them.</summary>
public sealed partial class OwlRenderer : CharacterRenderer
{
    private const float SecondsToTakeWeapons = 0.6f;

    [Field] private PooledParticleSystem? _activeVFX;
    [Field] private PooledParticleSystem? _passiveVFX;

    /// <summary>Lasts until the critical hit.</summary>
    [Field] private PooledParticleSystem? _charge;

    /// <summary>Plays only the owl's own effect when its next hit becomes critical.</summary>
    public override void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        if (effect == EffectType.OwlPassive)
            _passiveVFX.Begin();
        else
            base.StartEffect(effect, durationInSeconds, objects);
    }

    public override void ShowPassiveAnim(SpecialProperties properties) => _charge.Begin();

    public override void EndPassiveAnim(SpecialProperties properties) => _charge.End();

    /// <summary>The owl takes its weapons again soon after the start, since it can fight in the darkness.</summary>
    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        IsAimingSpecial = false;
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
        _charge.End();
    }

    protected override void AimSpecial(bool isAiming) => Weapons.EmptyHands(isAiming);
}
