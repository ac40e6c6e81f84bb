namespace Engine.Animation;

/// <summary>The plan that animators follow: parameters, and layers of states.</summary>
public class AnimatorController : DataAsset
{
    private readonly Dictionary<int, int> _parameters = [];

    public AnimatorParameter[] Parameters
    {
        get;
        init
        {
            field = value;
            for (var i = 0; i < value.Length; i++)
                _parameters[value[i].Hash] = i;
        }
    } = [];

    public AnimatorLayer[] Layers { get; init; } = [];

    /// <summary>The index of a parameter by the hash of its name; -1 when there is none.</summary>
    public int FindParameter(int hash) => _parameters.GetValueOrDefault(hash, -1);

    /// <summary>The clip that plays where the plan names one.</summary>
    public virtual AnimationClip Resolve(AnimationClip clip) => clip;
}
