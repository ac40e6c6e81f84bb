namespace Engine.Animation;

/// <summary>A stretch of an animation track that plays an animation clip.</summary>
public sealed partial class MotionClip : TimelineClip
{
    [Field] public AnimationClip? Clip { get; set; }
    [Field] public float Speed { get; private set; } = 1;
}
