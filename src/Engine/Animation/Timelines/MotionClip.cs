namespace Engine.Animation;

/// <summary>A movement on an animation track.</summary>
public sealed partial class MotionClip : TimelineClip
{
    [Field] private AnimationClip? _clip;
    [Field] private float _speed = 1;

    public AnimationClip? Clip
    {
        get => _clip;
        init => _clip = value;
    }

    public float Speed => _speed;
}
