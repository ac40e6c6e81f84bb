namespace Engine.Animation;

/// <summary>A movement on an animation track.</summary>
public sealed partial class MotionClip : TimelineClip
{
    [Field] public AnimationClip? Clip { get; set; }
    [Field] private float _speed = 1;

    public float Speed => _speed;
}
