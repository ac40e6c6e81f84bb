namespace Game.Match.Simulation;

/// <summary>Constants in ticks that prediction, interpolation and lag compensation share.</summary>
public static class GameCoreConstants
{
    public const int InputClientBufferTicks = 1;

    /// <summary>Ticks by which the interpolation delay may exceed the needed one before it is lowered.</summary>
    public const int LerpTicksThreshold = 2;

    public const int MinLerpTicks = 1;
    public const int MaxLagCompensationTicks = 7;
    public const int MaxTimeMachineTicksStorage = 80;
    public const int MinValidationInputTick = 1;
    public const int MaxValidationInputTick = 4;
    public const int MinTicksIntervalBroadcastInputs = 5;

    /// <summary>Most ticks in the past for which the server accepts a client's claim of an action.</summary>
    public const int MaxTicksClaimed = 8;

    /// <summary>Most ticks ahead for which a client may schedule an input, for instance the end of an aim.</summary>
    public const int MaxTicksAhead = 10 * GameConstants.TicksPerSecond;

    /// <summary>Most ticks ahead for which a client may schedule the use of a ready skill. A tap shows its aim for some ticks first.</summary>
    public const int MaxTicksEarly = 10;
}
