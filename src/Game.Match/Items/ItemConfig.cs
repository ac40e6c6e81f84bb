using Game.Match.Health;
using Game.Match.Triggers;

namespace Game.Match.Items;

/// <summary>What is the same for an item at all its levels.</summary>
public sealed partial class ItemConfig : DataAsset
{
    /// <summary>Items that are abilities, run by what happens to their wearer.</summary>
    [Field] public List<TriggeredAbilitySkillObject> ItemSkillObjects { get; private set; } = [];

    /// <summary>The damage of which an attacker gets back a part.</summary>
    [Field] public HashSet<ChangeHealthOrigin> LifeStealDamageOriginsToHeal { get; private set; } = [];

    [Field] public bool LifeStealUseDamageWithoutLevelDifference { get; private set; } = true;

    [Field] public float DefibrillatorRevivalAnimationSeconds { get; private set; } = 0.2f;

    /// <summary>How big who has killed as many as count gets.</summary>
    [Field] public float InflatableMusclesTransformFinalSize { get; private set; } = 1.5f;

    /// <summary>How much of that is there after which share of the kills.</summary>
    [Field] public AnimationCurve InflatableMusclesTransformFinalSizeCurve { get; private set; } = AnimationCurve.Rising;
}
