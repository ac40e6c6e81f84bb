using System.Numerics;
using Game.Match.Weapons;
using Game.Platform.Geometry;

namespace Game.Match.Animals;

/// <summary>The alpaca's spit, which flies at the height of its mouth.</summary>
public sealed partial class SpitProjectileRenderer : BaseAbilityProjectileRenderer
{
    private const float Height = 1;

    private Transform? _target;

    protected override Vector3 Goal => _target.Exists() ? AtHeight(_target.Position) : base.Goal;

    /// <summary>Follows a target and reaches it after a number of seconds, wherever it goes.</summary>
    public void Chase(Vector3 from, Transform target, float seconds, Action onComplete)
    {
        var distance = Vector3.Distance(AtHeight(from), AtHeight(target.Position));
        _target = target;
        Launch(new AbilitySystemProjectileProperties(from, (target.Position - from).ToDirection(), target.Position, seconds > 0 ? distance / seconds : 0, distance, 0, 0), onComplete);
    }

    protected override AbilitySystemProjectileProperties Aim(AbilitySystemProjectileProperties properties) => properties with
    {
        InitialPosition = AtHeight(properties.InitialPosition),
        FinalPosition = AtHeight(properties.FinalPosition),
    };

    protected override void OnEnded() => _target = null;

    private static Vector3 AtHeight(Vector3 place) => place with { Y = Height };
}
