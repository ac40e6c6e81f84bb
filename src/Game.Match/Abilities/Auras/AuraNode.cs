using Game.Match.Simulation;

namespace Game.Match.Abilities;

/// <summary>Acts on who is near for some time.</summary>
public partial class AuraNode : EndlessAuraNode
{
    private int _ticksLeft;
    private int _ticksToWait;

    /// <summary>The aura acts once in so many ticks, beginning with the first.</summary>
    [Field(Alias = "interval")] public int AuraUpdateTicks { get; set; } = 1;

    [Field(Alias = "seconds")] public InputDataPort<float> SecondsData { get; set; } = new();

    protected override bool ExitCondition => _ticksLeft < 1;

    protected override bool IsDue
    {
        get
        {
            if (_ticksLeft < 0 || --_ticksToWait > 0)
                return false;

            _ticksToWait = AuraUpdateTicks;
            return true;
        }
    }

    public override void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance)
    {
        _ticksLeft--;
        base.OnTick(abilitySystem, tick, abilityInstance);
    }

    protected override void OnEnterPostCancelCheck(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        _ticksLeft = GraphTime.ToTicks(abilityInstance.GetData(SecondsData));
        _ticksToWait = 0;
        base.OnEnterPostCancelCheck(abilitySystem, abilityInstance);
    }
}
