using Game.Match.Players;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Abilities;

// What players see of a passive skill.

public sealed partial class StartPassiveSkillNode : SingleExecutionAbilityNode
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        foreach (var observer in abilitySystem.SceneObject.Each<IPassiveSkill>())
            observer.OnStartPassiveSkillEffect();
    }
}

public sealed partial class StopPassiveSkillNode : SingleExecutionAbilityNode
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        foreach (var observer in abilitySystem.SceneObject.Each<IPassiveSkill>())
            observer.OnStopPassiveSkillEffect();
    }
}

/// <summary>Lets the bar over the player run empty.</summary>
public sealed partial class StartPassiveSkillCooldownNode : SingleExecutionAbilityNode
{
    /// <summary>In milliseconds.</summary>
    [Field] public InputDataPort<short> Cooldown { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var seconds = abilityInstance.GetData(Cooldown) / 1000f;
        foreach (var bar in abilitySystem.SceneObject.Each<IPlayerSkillCooldown>())
            bar.StartPlayerSkillCooldown(seconds, 0);
    }
}

public sealed partial class StopPassiveSkillCooldownNode : SingleExecutionAbilityNode
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        foreach (var bar in abilitySystem.SceneObject.Each<IPlayerSkillCooldown>())
            bar.EndPlayerSkillCooldown();
    }
}

/// <summary>On the server, lets the bar run empty for everybody.</summary>
public sealed partial class StartPassiveSkillCooldownServerNode : SingleExecutionAbilityNode
{
    [Field(Alias = "seconds")] public InputDataPort<float> CooldownDurationSec { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && abilitySystem.Controller.Exists())
            abilitySystem.Controller.ServerNotifyStartCooldownBar(abilityInstance.GetData(CooldownDurationSec));
    }
}

/// <summary>On the server, fills the bar for everybody as far as told.</summary>
public sealed partial class SetCooldownBarPercentageNode : SingleExecutionAbilityNode
{
    /// <summary>From 0 to 1.</summary>
    [Field(Alias = "share")] public InputDataPort<float> Percentage { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && abilitySystem.Controller.Exists())
            abilitySystem.Controller.SetCooldownBarPercentageServer(abilityInstance.GetData(Percentage));
    }
}
