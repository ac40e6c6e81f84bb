namespace Engine.Animation;

/// <summary>Animates a model by the states of a controller.</summary>
public sealed partial class Animator : AnimatedComponent
{
    /// <summary>The states that the model plays; setting another controller starts from its first states.</summary>
    [Field] public partial AnimatorController? Controller { get; set; }

    /// <summary>Playback speed as a factor; 0 freezes the pose.</summary>
    [Field] public float Speed { get; set; } = 1;

    /// <summary>Whether parameters other than triggers keep their values while the object is inactive. The states begin anew in any case.</summary>
    public bool KeepsParameters { get; set; }

    private readonly Dictionary<AnimationClip, ClipBinding> _bindings = [];
    private LayerPlayback[] _layers = [];
    private float[] _values = [];

    /// <summary>The parameters that clips set, with the index of their value in the rig.</summary>
    private (int Parameter, int Shape)[] _curves = [];
    private BoneRig? _rig;
    private AnimatorLayer[]? _plan;
    private bool _isCurrent;
    private bool _wasAway;

    internal BoneRig Rig => _rig ??= new BoneRig(Transform);

    private protected override AnimationStage Stage => AnimationStage.Clips;

    /// <summary>The hash of a name, by which parameters and states are looked up.</summary>
    public static int HashOf(string name)
    {
        var hash = 2166136261;
        foreach (var letter in name)
            hash = (hash ^ letter) * 16777619;

        return (int)hash;
    }

    /// <summary>Finds the model's bones again, and resets all states and parameters.</summary>
    public void Rebind()
    {
        (_isCurrent, _wasAway) = (true, false);
        _plan = Controller.Exists() ? Controller.Layers : null;
        Rig.Release();
        _bindings.Clear();
        if (!Controller.Exists())
        {
            (_layers, _values, _curves) = ([], [], []);
            return;
        }

        _values = Array.ConvertAll(Controller.Parameters, static parameter => parameter.Default);
        foreach (var layer in Controller.Layers)
        {
            foreach (var point in layer.States.SelectMany(static state => state.Clips))
                Bind(point.Clip);
        }

        _curves = [.. Controller.Parameters.Select((parameter, i) => (i, Rig.FindValue(parameter.Name))).Where(static curve => curve.Item2 >= 0)];
        _layers = new LayerPlayback[Controller.Layers.Length];
        for (var i = 0; i < _layers.Length; i++)
            _layers[i] = new LayerPlayback(this, Controller.Layers[i], i, MaskOf(Controller.Layers[i]));
    }

    /// <summary>Advances by some seconds and poses the model at once; 0 seconds show a state that was just requested.</summary>
    public void Evaluate(float seconds)
    {
        BindIfNeeded();
        for (var i = 0; i < _layers.Length; i++)
            _layers[i].Step(seconds * Speed);

        Rig.Begin();
        foreach (var layer in _layers)
            layer.Pose(Rig);

        Rig.Apply();
        foreach (var (parameter, shape) in _curves)
            _values[parameter] = Rig.ValueOf(shape);
    }

    private protected override void Animate(float seconds) => Evaluate(seconds);

    /// <summary>Lets a model that is activated again start from its first states.</summary>
    private protected override void OnInactive()
    {
        base.OnInactive();
        _wasAway = true;
    }

    /// <summary>The bones that a clip moves, or those of the clip that replaces it in this controller.</summary>
    internal ClipBinding Bind(AnimationClip clip)
    {
        if (!_bindings.TryGetValue(clip, out var binding) || !binding.IsCurrent)
            _bindings[clip] = binding = Rig.Bind(Controller.Exists() ? Controller.Resolve(clip) : clip);

        return binding;
    }

    partial void OnControllerChanged() => _isCurrent = false;

    private void BindIfNeeded()
    {
        if (!_isCurrent || (Controller.Exists() && Controller.Layers != _plan))
            Rebind();
        else if (_wasAway)
            Restart();
    }

    /// <summary>Returns to the first states, and keeps the bones that are already found.</summary>
    private void Restart()
    {
        var earlier = _values;
        if (Rig.IsCurrent)
        {
            _wasAway = false;
            Rig.Rest();
            foreach (var layer in _layers)
                layer.Restart();
        }
        else
        {
            Rebind();
        }

        for (var i = 0; i < _values.Length; i++)
            _values[i] = KeepsParameters && !IsTrigger(i) ? earlier[i] : Controller!.Parameters[i].Default;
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
