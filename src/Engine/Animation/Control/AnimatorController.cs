namespace Engine.Animation;

/// <summary>An animation state machine that animators follow: parameters, and layers of states.</summary>
[Presentation]
public partial class AnimatorController : DataAsset
{
    private Dictionary<int, int> _indices = [];
    private AnimatorParameter[] _parameters = [];
    private AnimatorLayer[] _layers = [];

    public virtual AnimatorParameter[] Parameters
    {
        get => _parameters;
        init => SetParameters(value);
    }

    public virtual AnimatorLayer[] Layers
    {
        get => _layers;
        init => _layers = value;
    }

    /// <summary>The index of a parameter by the hash of its name; -1 when there is none.</summary>
    public virtual int FindParameter(int hash) => _indices.GetValueOrDefault(hash, -1);

    /// <summary>The clip that plays in place of a clip of the state machine; the same clip unless it is overridden.</summary>
    public virtual AnimationClip Resolve(AnimationClip clip) => clip;

    protected internal override void CopyFields(EngineObject source, CopyContext copy)
    {
        base.CopyFields(source, copy);
        var other = (AnimatorController)source;
        _layers = other._layers;
        SetParameters(other._parameters);
    }

    private void SetParameters(AnimatorParameter[] parameters)
    {
        _parameters = parameters;
        _indices = [];
        for (var i = 0; i < parameters.Length; i++)
            _indices[parameters[i].Hash] = i;
    }
}
