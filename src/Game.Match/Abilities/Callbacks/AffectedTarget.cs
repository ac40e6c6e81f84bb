using System.Numerics;
using Game.Match.Health;
using Game.Match.Players;

namespace Game.Match.Abilities;

/// <summary>Whom an ability has touched.</summary>
public readonly record struct AffectedTarget(SceneObject? SceneObject, PlayerController? PlayerController, HealthController? HealthController, Vector3 HitPoint = default)
{
    public bool IsPlayer => PlayerController.Exists();

    public bool HasHealthController => HealthController.Exists();
}
