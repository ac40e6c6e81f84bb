using Game.Match.Health;
using Game.Match.Triggers;

namespace Game.Match.Items;

/// <summary>The settings of items that are the same at all levels.</summary>
public sealed partial class ItemConfig : DataAsset
{
    /// <summary>The items that are abilities, which events on their wearer trigger.</summary>
    [Field] public List<TriggeredAbilitySkillObject> ItemSkillObjects { get; private set; } = [];

    /// <summary>The kinds of damage that heal the attacker through life steal.</summary>
    [Field] public HashSet<ChangeHealthOrigin> LifeStealDamageOriginsToHeal { get; private set; } = [];

    [Field] public bool LifeStealUseDamageWithoutLevelDifference { get; private set; } = true;

    [Field] public float DefibrillatorRevivalAnimationSeconds { get; private set; } = 0.2f;

    /// <summary>The wearer's size after the highest number of kills that counts, as a factor.</summary>
    [Field] public float InflatableMusclesTransformFinalSize { get; private set; } = 1.5f;

    /// <summary>The share of the growth that is reached, by the share of kills.</summary>
    [Field] public AnimationCurve InflatableMusclesTransformFinalSizeCurve { get; private set; } = AnimationCurve.Rising;
}
