using Game.Match.Abilities;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>A skill that nobody fires: events that meet its conditions do.</summary>
public sealed partial class TriggeredAbilitySkillObject : SkillObject
{
    /// <summary>Any of these conditions sets it off.</summary>
    [Field] public List<TriggerChecker> Triggers { get; private set; } = [];

    /// <summary>The attributes of items that give the skill.</summary>
    [Field] public List<string> AttributeKeys { get; private set; } = [];

    /// <summary>The attribute of items that is the skill's cooldown in seconds.</summary>
    [Field] public string CooldownAttributeKey { get; private set; } = "";

    /// <summary>Runs whenever the cooldown is over.</summary>
    [Field] public AbilityGraphItem? OnSkillReady { get; private set; }
}
