namespace Game.Match.Health;

/// <summary>The ways to combine several bonuses of one origin.</summary>
public enum TemporaryDamageAmplifyType
{
    /// <summary>All bonuses count.</summary>
    Default,

    /// <summary>Only the largest bonus counts.</summary>
    ParallelMax,
}
