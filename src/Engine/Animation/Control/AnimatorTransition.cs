namespace Engine.Animation;

/// <summary>A transition from one state to another, taken as soon as all of its conditions hold.</summary>
public sealed record AnimatorTransition(AnimatorState Target)
{
    public AnimatorCondition[] Conditions { get; init; } = [];

    /// <summary>The normalised time that the state must pass first; null to leave at any time.</summary>
    public float? ExitTime { get; init; }

    /// <summary>Seconds of the cross-fade.</summary>
    public float Fade { get; init; } = 0.1f;

    /// <summary>The normalised time at which the target state starts.</summary>
    public float Offset { get; init; }
}
