namespace Engine.Animation;

public enum AnimatorParameterType
{
    Float,
    Int,
    Bool,

    /// <summary>A switch that stays set until a transition consumes it.</summary>
    Trigger,
}

/// <summary>A value that code sets; transitions, blends and speeds read it.</summary>
public sealed record AnimatorParameter(string Name, AnimatorParameterType Type, float Default = 0)
{
    public int Hash { get; } = Animator.HashOf(Name);
}
