using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>The beaver heaves logs about, and gnaws at them so that the chips fly.</summary>
public sealed partial class BeaverRenderer : CarryingRenderer
{
    private const string Dropped = "Complete";
    private const float SecondsToDrop = 0.25f;
    private const float SecondsToTakeWeapon = 0.45f;

    [Field] private PooledParticleSystem? _chips;

    /// <summary>Where a log lands.</summary>
    [Field] private PooledParticleSystem? _thud;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name != Dropped)
        {
            Log.Error("Invalid Argument Name for Beaver Special");
            return;
        }

        Carry(false);
        WeaponObj.SetActive(false);
        base.ShowSpecialAnim(properties);
        StartRoutine(Drop());
        Weapons.ShowWeaponObjectAnimated(SecondsToTakeWeapon);
    }

    public override void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        base.StartEffect(effect, durationInSeconds, objects);
        if (effect != EffectType.EatLog)
            return;

        _chips.Begin();
        Weapons.ForceHideAllWeapons();
        ResetTrigger(PassiveEndTrigger);
        PlayState(PassiveStartParam, PassiveLayerIndex);
    }

    public override void StopEffect(EffectType effect, params object[] objects)
    {
        base.StopEffect(effect, objects);
        if (effect != EffectType.EatLog)
            return;

        _chips.End();
        Weapons.ShowAllWeapons();
        PlayState(EmptyStateParam, PassiveLayerIndex);
    }

    /// <summary>The last bite.</summary>
    public override void ShowPassiveAnim(SpecialProperties properties) => PlayPassiveEnd();

    public override void ResetState()
    {
        base.ResetState();
        _chips.End();
    }

    private IEnumerable<Wait> Drop()
    {
        yield return Wait.Seconds(SecondsToDrop);
        _thud.Begin();
    }
}
