namespace Engine.Animation;

public enum AnimatorParameterType
{
    Float,
    Int,
    Bool,

    /// <summary>Set until a transition uses it up.</summary>
    Trigger,
}

/// <summary>A value that code sets and transitions, blends and speeds read.</summary>
public sealed record AnimatorParameter(string Name, AnimatorParameterType Type, float Default = 0)
{
    public int Hash { get; } = Animator.HashOf(Name);
}
