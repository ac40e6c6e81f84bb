/*
 * Holds one hit, whose three references may each be null; both checks are worked out anew at every
 * read, not stored.
 */
using System.Numerics;
using Engine;
using Game.Match.Health;

namespace Game.Match.Abilities;

/// <summary>Whom an ability has touched.</summary>
public readonly record struct AffectedTarget(SceneObject? SceneObject, PlayerController? PlayerController, HealthController? HealthController, Vector3 HitPoint = default)
{
    public bool IsPlayer => PlayerController.Exists();

    public bool HasHealthController => HealthController.Exists();
}
