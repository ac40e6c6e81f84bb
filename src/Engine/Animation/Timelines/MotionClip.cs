namespace Engine.Animation;

/// <summary>A movement on an animation track.</summary>
public sealed partial class MotionClip : TimelineClip
{
    [Field] public AnimationClip? Clip { get; set; }
    [Field] public float Speed { get; private set; } = 1;
}
