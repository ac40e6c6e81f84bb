using Engine.Particles;
using Engine.Physics;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle system's trigger module.</summary>
[Snapshot(typeof(TriggerModule))]
public readonly partial struct TriggerModuleModel
{
    private readonly bool _enabled;
    private readonly OverlapAction _enter;
    private readonly OverlapAction _exit;
    private readonly OverlapAction _inside;
    private readonly int _maxColliderCount;
    private readonly OverlapAction _outside;
    private readonly float _radiusScale;
    private readonly Collider?[] _colliders;

    /// <summary>Additional colliders of the target stay.</summary>
    partial void PopulateLists(TriggerModule target) => ModelLists.Overwrite(target.Colliders, _colliders);
}
