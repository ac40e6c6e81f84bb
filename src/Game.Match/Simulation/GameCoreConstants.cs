namespace Game.Match.Simulation;

/// <summary>Ticks that prediction, interpolation and lag compensation agree on.</summary>
public static class GameCoreConstants
{
    public const int InputClientBufferTicks = 1;

    /// <summary>By how much the interpolation delay may exceed what the network asks for before it falls.</summary>
    public const int LerpTicksThreshold = 2;

    public const int MinLerpTicks = 1;
    public const int MaxLagCompensationTicks = 7;
    public const int MaxTimeMachineTicksStorage = 80;
    public const int MinValidationInputTick = 1;
    public const int MaxValidationInputTick = 4;
    public const int MinTicksIntervalBroadcastInputs = 5;

    /// <summary>By how many ticks the server believes a client that it did something earlier.</summary>
    public const int MaxTicksClaimed = 8;

    /// <summary>How many ticks ahead a client may say what shall no longer be seen.</summary>
    public const int MaxTicksAhead = 10 * GameConstants.TicksPerSecond;

    /// <summary>How many ticks ahead a client may order the use of a skill that is ready: a tap shows its aim first.</summary>
    public const int MaxTicksEarly = 10;
}
