namespace Game.Match.Abilities;

/// <summary>Tells whether the hit has killed the target.</summary>
public sealed partial class HasKilledTargetCallbackNode : ConditionalTargetExecutionCallbackNode
{
    /// <summary>Whether only dead targets count, not those that are knocked down.</summary>
    [Field] public InputDataPort<bool> OnlyReallyDead { get; set; } = new();

    /// <summary>Whether targets that cannot die do not count.</summary>
    [Field] public InputDataPort<bool> CheckCantDie { get; set; } = new();

    [Field(Alias = "result")] public OutputDataPort<bool> HasKilledOut { get; set; } = OutputDataPort<bool>.Unwired;

    protected override void Execute(IAbilityInstance origin, AffectedTarget target) => origin.SetData(HasKilledOut, HasKilled(origin, target));

    private bool HasKilled(IAbilityInstance origin, AffectedTarget target)
    {
        if (!target.HealthController.Exists())
            return target.IsPlayer;

        return target.HealthController.IsDead()
            && !(origin.GetData(CheckCantDie) && target.HealthController.CantDie)
            && !(origin.GetData(OnlyReallyDead) && !target.HealthController.IsReallyDead());
    }
}
