using Engine.Animation;
using Engine.Rendering;
using Game.Match.Simulation;

namespace Game.Match.Animals;

/// <summary>Turns the fox into a werewolf and back, as far as its animation clips say.</summary>
public sealed partial class NixWerewolfTransformation : GameBehaviour
{
    private static readonly AnimatorName Transformation = "Transformation";
    private static readonly int Recoloring = ShaderProperty.ToId("_Transformation1");

    /// <summary>The fox, whose first blend shape is the wolf.</summary>
    private SkinnedMeshRenderer? _werewolfMesh;

    private Animator? _animator;

    /// <summary>0 for the fox, 1 for the wolf.</summary>
    private float _weightTransformation;

    protected override void AwakeCallback()
    {
        _werewolfMesh = GetComponentInChildren<SkinnedMeshRenderer>(includeInactive: true);
        _animator = GetComponentInChildren<Animator>(includeInactive: true);
    }

    protected override void LateUpdate()
    {
        if (!_werewolfMesh.Exists() || !_animator.Exists())
            return;

        var weight = _animator.GetFloat(Transformation);
        if (weight == _weightTransformation)
            return;

        _weightTransformation = weight;
        _werewolfMesh.SetBlendShapeWeight(0, weight);
        _werewolfMesh.Material!.SetFloat(Recoloring, weight);
    }
}
