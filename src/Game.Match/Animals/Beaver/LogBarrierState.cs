namespace Game.Match.Animals;

/// <summary>States of a log.</summary>
public enum LogBarrierState
{
    /// <summary>The log lies on the ground. Shots pass over it, but animals cannot walk through.</summary>
    Barrier = 0,

    /// <summary>The log stands upright and stops everything.</summary>
    Wall = 1,
}
