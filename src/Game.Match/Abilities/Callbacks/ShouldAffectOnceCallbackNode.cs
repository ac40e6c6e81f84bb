namespace Game.Match.Abilities;

/// <summary>On the server, tells whether the target is touched for the first time at the present level.</summary>
public sealed partial class ShouldAffectOnceCallbackNode : ConditionalTargetExecutionCallbackNode
{
    private readonly HashSet<(int Level, SceneObject Target)> _targets = [];

    [Field(Alias = "level")] public InputDataPort<int> LevelPort { get; set; } = new();

    [Field(Alias = "result")] public OutputDataPort<bool> CanBeAffected { get; set; } = OutputDataPort<bool>.Unwired;

    protected override void Execute(IAbilityInstance origin, AffectedTarget target)
    {
        if (origin.AbilitySystemObject.IsServer)
            origin.SetData(CanBeAffected, target.SceneObject.Exists() && _targets.Add((origin.GetData(LevelPort), target.SceneObject)));
    }
}
