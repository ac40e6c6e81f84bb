using Game.Match.Effects;
using Game.Match.Instincts;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Gives the eagle's landing more damage and a larger radius.</summary>
public sealed partial class FlyDiveModifierPrimalInstinct : SkillPrimalInstinct, IEffect
{
    private const float EffectScale = 0.3f;

    [Field] private float _damageModifier = 1.25f;
    [Field] private float _radiusModifier = 1.3f;

    /// <summary>On clients, shows the landing in its increased size.</summary>
    public void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        if (effect != EffectType.FlyDiveLanding || !IsEnabled || GetComponent<GameInventoryController>()?.GetSkillInSlot(InventorySlotType.Special) is not { } special)
            return;

        foreach (var shown in SceneObject.GetComponentsInChildren<IPrimalRenderer>())
        {
            shown.EffectSetting(special.SkillData.Get<float>(NetworkDataType.Radius) * EffectScale);
            shown.EffectStarted();
        }
    }

    public void StopEffect(EffectType effect, params object[] objects)
    {
    }

    public void UpdateEffect(EffectType effect, params object[] objects)
    {
    }

    protected override void Change(NetworkData special)
    {
        special.Set((short)Math.Min(special.Get<short>(NetworkDataType.Damage) * _damageModifier, short.MaxValue), NetworkDataType.Damage);
        special.Set(special.Get<float>(NetworkDataType.Radius) * _radiusModifier, NetworkDataType.Radius);
    }
}
