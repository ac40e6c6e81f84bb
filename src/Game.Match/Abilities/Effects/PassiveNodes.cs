using Game.Match.Players;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Abilities;

// What players see of a passive skill.

/// <summary>Shows that a passive skill works, or no longer.</summary>
public abstract partial class PassiveSkillNode(bool isStart) : SingleExecutionAbilityNode, IHoldingStep
{
    HeldThing IHoldingStep.Held => new(typeof(PassiveSkillNode));

    public sealed override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        Show(abilitySystem, isStart);
        abilityInstance.Hold(this, isTaken: isStart);
    }

    void IHoldingStep.GiveBack(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => Show(abilitySystem, isOn: false);

    private static void Show(AbilitySystem abilitySystem, bool isOn)
    {
        foreach (var observer in abilitySystem.SceneObject.Each<IPassiveSkill>())
        {
            if (isOn)
                observer.OnStartPassiveSkillEffect();
            else
                observer.OnStopPassiveSkillEffect();
        }
    }
}

public sealed partial class StartPassiveSkillNode() : PassiveSkillNode(isStart: true);
public sealed partial class StopPassiveSkillNode() : PassiveSkillNode(isStart: false);

/// <summary>Shows the bar over the player, or takes it away.</summary>
public abstract partial class PassiveSkillCooldownNode : SingleExecutionAbilityNode, IHoldingStep
{
    HeldThing IHoldingStep.Held => new(typeof(PassiveSkillCooldownNode));

    void IHoldingStep.GiveBack(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => End(abilitySystem);

    protected static void End(AbilitySystem abilitySystem)
    {
        foreach (var bar in abilitySystem.SceneObject.Each<IPlayerSkillCooldown>())
            bar.EndPlayerSkillCooldown();
    }
}

/// <summary>Lets the bar over the player run empty.</summary>
public sealed partial class StartPassiveSkillCooldownNode : PassiveSkillCooldownNode
{
    /// <summary>In milliseconds.</summary>
    [Field] public InputDataPort<short> Cooldown { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        abilityInstance.Hold(this, isTaken: true);
        var seconds = abilityInstance.GetData(Cooldown) / 1000f;
        foreach (var bar in abilitySystem.SceneObject.Each<IPlayerSkillCooldown>())
            bar.StartPlayerSkillCooldown(seconds, 0);
    }
}

public sealed partial class StopPassiveSkillCooldownNode : PassiveSkillCooldownNode
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        End(abilitySystem);
        abilityInstance.Hold(this, isTaken: false);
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
