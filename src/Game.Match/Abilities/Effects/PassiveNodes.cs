using Game.Match.Players;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Abilities;

// Nodes that show the state of a passive skill.

/// <summary>Shows that a passive skill is active, or that it has ended.</summary>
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

/// <summary>Shows or hides the cooldown bar above the player.</summary>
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

/// <summary>Starts the cooldown bar above the player, which then runs empty.</summary>
public sealed partial class StartPassiveSkillCooldownNode : PassiveSkillCooldownNode
{
    /// <summary>Cooldown in milliseconds.</summary>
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

/// <summary>On the server, starts the cooldown bar for all clients.</summary>
public sealed partial class StartPassiveSkillCooldownServerNode : SingleExecutionAbilityNode
{
    [Field(Alias = "seconds")] public InputDataPort<float> CooldownDurationSec { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && abilitySystem.Controller.Exists())
            abilitySystem.Controller.ServerNotifyStartCooldownBar(abilityInstance.GetData(CooldownDurationSec));
    }
}

/// <summary>On the server, sets how full the cooldown bar is, for all clients.</summary>
public sealed partial class SetCooldownBarPercentageNode : SingleExecutionAbilityNode
{
    /// <summary>Filled share of the bar, from 0 to 1.</summary>
    [Field(Alias = "share")] public InputDataPort<float> Percentage { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && abilitySystem.Controller.Exists())
            abilitySystem.Controller.SetCooldownBarPercentageServer(abilityInstance.GetData(Percentage));
    }
}
