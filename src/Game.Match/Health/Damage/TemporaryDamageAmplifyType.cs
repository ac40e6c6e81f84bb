namespace Game.Match.Health;

/// <summary>How several bonuses of one origin come together.</summary>
public enum TemporaryDamageAmplifyType
{
    /// <summary>Each counts.</summary>
    Default,

    /// <summary>The largest counts.</summary>
    ParallelMax,
}
