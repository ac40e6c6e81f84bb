using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the werewolf skin: a dash turns the fox into a wolf for a moment.</summary>
public sealed partial class WerewolfRenderer : FoxRenderer
{
    private static readonly AnimatorName BecomeWolf = "BecomeWolf";
    private static readonly AnimatorName BecomeFox = "BecomeFox";

    /// <summary>Hides the moment of the change.</summary>
    [Field] private PooledParticleSystem? _change;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        base.ShowSpecialAnim(properties);
        _change.Begin();
        SetTrigger(BecomeWolf);
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        base.EndSpecialAnim(properties);
        SetTrigger(BecomeFox);
    }

    public override void ShowDizzyAnim()
    {
        base.ShowDizzyAnim();
        SetTrigger(BecomeFox);
    }

    public override void OnDeath()
    {
        base.OnDeath();
        SetTrigger(BecomeFox);
    }

    /// <summary>A wolf that hides becomes a fox again.</summary>
    public override void SetOpacity(float opacity)
    {
        if (opacity < Look.Concealment)
            SetTrigger(BecomeFox);

        base.SetOpacity(opacity);
    }
}
