namespace Engine.Animation;

/// <summary>The argument of a method that a clip event calls; valid only during the call.</summary>
public sealed class AnimationEvent
{
    public Animator? Animator { get; internal set; }

    /// <summary>The animator's state that played the clip.</summary>
    public AnimatorStateInfo State { get; internal set; }

    public float FloatParameter { get; internal set; }
    public string StringParameter { get; internal set; } = "";
}
