using Engine.Rendering;

namespace Engine.Animation;

/// <summary>Plays one clip on its object and the objects below it, without states.</summary>
public sealed partial class ClipPlayer : AnimatedComponent
{
    [Field] public AnimationClip? Clip { get; set; }
    [Field] private bool _playOnAwake = true;
    [Field] public float Speed { get; set; } = 1;

    /// <summary>Whether the clip pauses while no camera sees the objects that it moves.</summary>
    [Field] public bool PausesUnseen { get; set; }

    private readonly PoseMix _mix = new();
    private readonly List<Renderer> _renderers = [];
    private BoneRig? _rig;
    private ClipBinding? _binding;
    private EventCaller? _caller;

    /// <summary>Whether the clip plays; becomes false at the end of a clip that does not loop.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>Normalised time; the whole part counts finished loops.</summary>
    public double Time { get; set; }

    private protected override AnimationStage Stage => AnimationStage.Clips;

    [Handler]
    public void Play()
    {
        Time = 0;
        IsPlaying = Clip.Exists();
    }

    /// <summary>Stops and goes back to the clip's beginning; the objects keep their present pose.</summary>
    [Handler]
    public void Stop()
    {
        Time = 0;
        IsPlaying = false;
    }

    /// <summary>Applies the first pose of the clip at once, and does not play on.</summary>
    internal void Pose()
    {
        Stop();
        if (Clip.Exists())
            Show(Clip);
    }

    protected override void OnEnable()
    {
        if (_playOnAwake)
            Play();
    }

    private protected override void Animate(float seconds)
    {
        if (!IsPlaying || !Clip.Exists() || (PausesUnseen && !IsSeen()))
            return;

        var before = Time == 0 ? -1e-5f : Time;
        Time += seconds * Speed / Clip.Length;
        Show(Clip);
        foreach (var call in Clip.Events)
        {
            if (Clip.Passes(call.Time, before, Time))
                (_caller ??= new EventCaller(SceneObject)).Call(call, null, default);
        }

        if (!Clip.Loops && (Speed < 0 ? Time <= 0 : Time >= 1))
            Stop();
    }

    private bool IsSeen()
    {
        _renderers.Clear();
        SceneObject.GetComponentsInChildren(_renderers);
        return _renderers.Exists(static renderer => renderer.IsVisible);
    }

    private void Show(AnimationClip clip)
    {
        _rig ??= new BoneRig(Transform);
        if (_binding?.Clip != clip || !_binding.IsCurrent)
            _binding = _rig.Bind(clip);

        _rig.Begin();
        _mix.Clear();
        _mix.Add(_binding, clip.Wrap(Time), 1);
        _mix.LayOver(_rig, 1);
        _rig.Apply();
    }
}
