namespace Engine.Animation;

/// <summary>Moves a model as a controller plans it.</summary>
public sealed partial class Animator : AnimatedComponent
{
    [Field] private AnimatorController? _controller;
    [Field] private float _speed = 1;

    private readonly Dictionary<AnimationClip, ClipBinding> _bindings = [];
    private LayerPlayback[] _layers = [];
    private float[] _values = [];
    private BoneRig? _rig;
    private AnimatorLayer[]? _plan;
    private bool _isBound;

    /// <summary>What the model does; a new controller starts it afresh.</summary>
    public AnimatorController? Controller
    {
        get => _controller;
        set
        {
            if (_controller == value)
                return;

            _controller = value;
            _isBound = false;
        }
    }

    /// <summary>How fast everything plays; 0 freezes the pose.</summary>
    public float Speed
    {
        get => _speed;
        set => _speed = value;
    }

    internal BoneRig Rig => _rig ??= new BoneRig(Transform);

    private protected override AnimationStage Stage => AnimationStage.Clips;

    /// <summary>A number for a name, by which parameters and states are found quickly.</summary>
    public static int HashOf(string name)
    {
        var hash = 2166136261;
        foreach (var letter in name)
            hash = (hash ^ letter) * 16777619;

        return (int)hash;
    }

    /// <summary>Looks the model's bones up again, and starts over with all states and parameters.</summary>
    public void Rebind()
    {
        _isBound = true;
        _plan = _controller.Exists() ? _controller.Layers : null;
        Rig.Release();
        _bindings.Clear();
        if (!_controller.Exists())
        {
            (_layers, _values) = ([], []);
            return;
        }

        _values = Array.ConvertAll(_controller.Parameters, static parameter => parameter.Default);
        foreach (var layer in _controller.Layers)
        {
            foreach (var point in layer.States.SelectMany(static state => state.Clips))
                Bind(point.Clip);
        }

        _layers = new LayerPlayback[_controller.Layers.Length];
        for (var i = 0; i < _layers.Length; i++)
            _layers[i] = new LayerPlayback(this, _controller.Layers[i], i, MaskOf(_controller.Layers[i]));
    }

    /// <summary>Moves on by some seconds and poses the model at once; 0 shows what was just asked for.</summary>
    public void Evaluate(float seconds)
    {
        BindIfNeeded();
        for (var i = 0; i < _layers.Length; i++)
            _layers[i].Step(seconds * _speed);

        Rig.Begin();
        foreach (var layer in _layers)
            layer.Pose(Rig);

        Rig.Apply();
    }

    private protected override void Animate(float seconds) => Evaluate(seconds);

    /// <summary>A model that comes back to life begins anew.</summary>
    private protected override void OnInactive()
    {
        base.OnInactive();
        _isBound = false;
    }

    /// <summary>The bones of a clip, or of the one that takes its place here.</summary>
    internal ClipBinding Bind(AnimationClip clip)
    {
        if (!_bindings.TryGetValue(clip, out var binding) || !binding.IsCurrent)
            _bindings[clip] = binding = Rig.Bind(_controller.Exists() ? _controller.Resolve(clip) : clip);

        return binding;
    }

    private void BindIfNeeded()
    {
        if (!_isBound || (_controller.Exists() && _controller.Layers != _plan))
            Rebind();
    }

    private bool[] MaskOf(AnimatorLayer layer)
    {
        var mask = new bool[Rig.BoneCount];
        Array.Fill(mask, layer.Mask.Length == 0);
        foreach (var name in layer.Mask)
        {
            if (Rig.FindTransform(name) is not { } top)
                continue;

            for (var i = 0; i < mask.Length; i++)
                mask[i] |= Rig.IsBelow(i, top);
        }

        return mask;
    }
}
