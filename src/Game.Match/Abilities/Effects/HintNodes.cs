using Game.Match.Weapons;

namespace Game.Match.Abilities;

/// <summary>Changes what the player, and nobody else, sees of his aim.</summary>
public abstract partial class HintNode : SingleExecutionAbilityNode, IHoldingStep
{
    HeldThing IHoldingStep.Held => new(typeof(HintNode));

    public sealed override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsLocalPlayer && abilitySystem.GetComponent<SkillHintController>() is { } hints)
            Change(hints, abilityInstance);
    }

    void IHoldingStep.GiveBack(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.GetComponent<SkillHintController>() is { } hints)
            hints.HideAllHints(forceHide: true);
    }

    protected abstract void Change(SkillHintController hints, IAbilityInstance abilityInstance);
}

/// <summary>Lets the player no longer see where he aims.</summary>
public sealed partial class HideAllHintsNode : HintNode
{
    /// <summary>Also what stays where the skill was used.</summary>
    [Field(Alias = "force")] public InputDataPort<bool> ForceHideData { get; set; } = new();

    protected override void Change(SkillHintController hints, IAbilityInstance abilityInstance)
    {
        var isForced = abilityInstance.GetData(ForceHideData);
        hints.HideAllHints(isForced);
        if (isForced)
            abilityInstance.Hold(this, isTaken: false);
    }
}

/// <summary>Goes on showing where the player aimed the skill that runs.</summary>
public sealed partial class ShowUsedHintNode : HintNode
{
    /// <summary>Only where it strikes, not how it gets there.</summary>
    [Field(Alias = "targetOnly")] public InputDataPort<bool> HidePartialHintData { get; set; } = new();

    /// <summary>The hint stays where the player used the skill, until it is hidden by force.</summary>
    [Field(Alias = "freeze")] public InputDataPort<bool> FreezePositionData { get; set; } = new();

    protected override void Change(SkillHintController hints, IAbilityInstance abilityInstance)
    {
        hints.ShowUsedAbilitySystemHint(abilityInstance.GetGraphId(), abilityInstance.GetData(FreezePositionData), showFullHint: !abilityInstance.GetData(HidePartialHintData));
        abilityInstance.Hold(this, isTaken: true);
    }
}
