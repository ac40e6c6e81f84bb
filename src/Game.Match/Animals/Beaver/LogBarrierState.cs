namespace Game.Match.Animals;

/// <summary>The forms of a log.</summary>
public enum LogBarrierState
{
    /// <summary>Lies there; one can shoot over it but not walk through.</summary>
    Barrier = 0,

    /// <summary>Stands upright and stops everything.</summary>
    Wall = 1,
}
