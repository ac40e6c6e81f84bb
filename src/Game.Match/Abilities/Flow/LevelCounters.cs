/*
 * Steps a level number through a series of timed levels and writes it to a port for other steps.
 * On entry the base class asks the subclass for the number of levels and then for the ticks of
 * level 0. OnTick counts these down and asks again for each further level. The step ends when the
 * number reaches the count, or when the run is cancelled.
 */
using Game.Match.Simulation;

namespace Game.Match.Abilities;

/// <summary>Counts levels from 0 upwards. Each level lasts some ticks.</summary>
public abstract partial class LevelCounterNode : CancelableNode
{
    private int _currentLevel;
    private int _currentTicks;
    private int _levels;

    [Field(Alias = "level")] public OutputDataPort<int> LevelOut { get; set; } = OutputDataPort<int>.Unwired;

    protected sealed override bool ExitCondition => _currentLevel >= _levels;

    /// <summary>True if the number after the last level is written as well.</summary>
    protected abstract bool TellsEnd { get; }

    public sealed override void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance)
    {
        // The first test matters when there are no levels: OnTick still runs once before the exit
        // check and would count to 1. A count of 2 lets two calls pass, and the third moves on.
        if (_currentLevel >= _levels || --_currentTicks >= 0)
            return;

        _currentLevel++;
        if (_currentLevel < _levels)
            _currentTicks = TicksOf(_currentLevel, abilityInstance);
        else if (!TellsEnd)
            return;

        abilityInstance.SetData(LevelOut, _currentLevel);
    }

    protected sealed override void OnEnterPostCancelCheck(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        // CountLevels has to run before TicksOf, because WaveCounterNode sets its ticks there.
        _levels = CountLevels(abilityInstance);
        _currentLevel = 0;
        _currentTicks = _levels > 0 ? TicksOf(0, abilityInstance) : 0;
        abilityInstance.SetData(LevelOut, 0);
    }

    protected abstract int CountLevels(IAbilityInstance abilityInstance);

    protected abstract int TicksOf(int level, IAbilityInstance abilityInstance);
}

/// <summary>Counts levels that each have their own duration.</summary>
public sealed partial class TimedCounterNode : LevelCounterNode
{
    /// <summary>Duration of each level in seconds.</summary>
    [Field(Alias = "durations")] public List<float> CountLevelDurations { get; set; } = [];

    /// <summary>
    /// Two durations write 0, 1 and finally 2, which tells readers that the last level is over.
    /// </summary>
    protected override bool TellsEnd => true;

    protected override int CountLevels(IAbilityInstance abilityInstance) => CountLevelDurations.Count;

    protected override int TicksOf(int level, IAbilityInstance abilityInstance) => GraphTime.ToTicks(CountLevelDurations[level]);
}

/// <summary>Counts waves at equal intervals.</summary>
public sealed partial class WaveCounterNode : LevelCounterNode
{
    private int _waveTicks;

    /// <summary>Milliseconds between two waves.</summary>
    [Field(Alias = "time")] public InputDataPort<short> WaveTime { get; set; } = new();

    [Field] public InputDataPort<int> Waves { get; set; } = new();

    /// <summary>
    /// Two waves write 0 and 1 only, so the number stays that of the last wave.
    /// </summary>
    protected override bool TellsEnd => false;

    protected override int CountLevels(IAbilityInstance abilityInstance)
    {
        _waveTicks = GameCore.ToTicks(abilityInstance.GetData(WaveTime));
        return abilityInstance.GetData(Waves);
    }

    protected override int TicksOf(int level, IAbilityInstance abilityInstance) => _waveTicks;
}
