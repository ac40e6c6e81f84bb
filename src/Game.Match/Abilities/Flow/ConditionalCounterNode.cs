/*
 * Counts up to a total, by at most one level per tick, and ends at the total or when the exit port
 * reads true.
 */
namespace Game.Match.Abilities;

/// <summary>Raises a level while a condition is true.</summary>
/// <remarks>If entered again in the same run, it continues from its last level.</remarks>
public sealed partial class ConditionalCounterNode : SingleExecutionAbilityNode
{
    private int _currentLevel;
    private int _totalLevels;

    [Field] public InputDataPort<int> TotalLevels { get; set; } = new();

    [Field(Alias = "climbWhen")] public InputDataPort<bool> ShouldExecute { get; set; } = new();

    [Field(Alias = "until")] public InputDataPort<bool> ShouldExitPort { get; set; } = new();

    [Field(Alias = "level")] public OutputDataPort<int> LevelOut { get; set; } = OutputDataPort<int>.Unwired;

    protected internal override bool IsInstant => false;

    /// <summary>
    /// Read once per entry, so a later change of the port has no effect on the running count.
    /// </summary>
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => _totalLevels = abilityInstance.GetData(TotalLevels);

    public override void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance)
    {
        // From level 0 with a total of 3, three ticks with a true condition write 1, 2 and 3.
        if (_currentLevel < _totalLevels && abilityInstance.GetData(ShouldExecute))
            abilityInstance.SetData(LevelOut, ++_currentLevel);
    }

    /// <summary>
    /// A total of 0 exits without writing a level.
    /// </summary>
    public override bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        _currentLevel >= _totalLevels || abilityInstance.GetData(ShouldExitPort);
}
