using Game.Match.Abilities;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>A skill that events trigger when they meet its conditions. Players cannot use it themselves.</summary>
public sealed partial class TriggeredAbilitySkillObject : SkillObject
{
    /// <summary>The conditions, of which any one triggers the skill.</summary>
    [Field] public List<TriggerChecker> Triggers { get; private set; } = [];

    /// <summary>The item attributes that give the skill.</summary>
    [Field] public List<string> AttributeKeys { get; private set; } = [];

    /// <summary>The item attribute with the skill's cooldown in seconds.</summary>
    [Field] public string CooldownAttributeKey { get; private set; } = "";

    /// <summary>The ability graph that runs whenever the cooldown is over.</summary>
    [Field] public AbilityGraphItem? OnSkillReady { get; private set; }
}
