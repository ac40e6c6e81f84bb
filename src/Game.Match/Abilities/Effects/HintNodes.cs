using Game.Match.Weapons;

namespace Game.Match.Abilities;

/// <summary>Changes the aim hint, which only the ability's player sees.</summary>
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

/// <summary>Hides all aim hints of the player.</summary>
public sealed partial class HideAllHintsNode : HintNode
{
    /// <summary>Also hide hints that were frozen where the skill was used.</summary>
    [Field(Alias = "force")] public InputDataPort<bool> ForceHideData { get; set; } = new();

    protected override void Change(SkillHintController hints, IAbilityInstance abilityInstance)
    {
        var isForced = abilityInstance.GetData(ForceHideData);
        hints.HideAllHints(isForced);
        if (isForced)
            abilityInstance.Hold(this, isTaken: false);
    }
}

/// <summary>Keeps showing the aim hint of the running skill after its use.</summary>
public sealed partial class ShowUsedHintNode : HintNode
{
    /// <summary>Show only the area of impact, not the way there.</summary>
    [Field(Alias = "targetOnly")] public InputDataPort<bool> HidePartialHintData { get; set; } = new();

    /// <summary>Keep the hint where the player used the skill until it is hidden by force.</summary>
    [Field(Alias = "freeze")] public InputDataPort<bool> FreezePositionData { get; set; } = new();

    protected override void Change(SkillHintController hints, IAbilityInstance abilityInstance)
    {
        hints.ShowUsedAbilitySystemHint(abilityInstance.GetGraphId(), abilityInstance.GetData(FreezePositionData), showFullHint: !abilityInstance.GetData(HidePartialHintData));
        abilityInstance.Hold(this, isTaken: true);
    }
}
