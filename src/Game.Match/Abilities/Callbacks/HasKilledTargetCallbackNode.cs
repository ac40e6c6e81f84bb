namespace Game.Match.Abilities;

/// <summary>Says whether the hit was the target's last.</summary>
public sealed partial class HasKilledTargetCallbackNode : ConditionalTargetExecutionCallbackNode
{
    /// <summary>Who is knocked down does not count.</summary>
    [Field] public InputDataPort<bool> OnlyReallyDead { get; set; } = new();

    /// <summary>Who cannot die does not count.</summary>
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
