using System.Numerics;
using Game.Match.Health;
using Game.Match.Players;

namespace Game.Match.Abilities;

/// <summary>Whom an ability has touched; the default is nobody.</summary>
/// <param name="SceneObject">What was touched.</param>
/// <param name="PlayerController">The player that it is.</param>
/// <param name="HealthController">Its health.</param>
/// <param name="HitPointPosition">Where it was at that moment.</param>
public readonly record struct AffectedTarget(SceneObject? SceneObject, PlayerController? PlayerController, HealthController? HealthController, Vector3 HitPointPosition = default)
{
    public bool IsPlayer => PlayerController.Exists();

    public bool HasHealthController => HealthController.Exists();

    public static AffectedTarget GetTarget(SceneObject touched) =>
        new(touched, touched.GetComponent<PlayerController>(), touched.GetComponent<HealthController>(), touched.Transform.Position);
}
