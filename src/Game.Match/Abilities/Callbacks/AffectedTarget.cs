using System.Numerics;
using Game.Match.Health;
using Game.Match.Players;

namespace Game.Match.Abilities;

/// <summary>A target that an ability has touched. The default value means no target.</summary>
/// <param name="SceneObject">The object that was touched.</param>
/// <param name="PlayerController">The player component, if the target is a player.</param>
/// <param name="HealthController">The target's health, if it has any.</param>
/// <param name="HitPointPosition">Position of the target at the moment of the hit.</param>
/// <param name="WasAlly">Whether the target was an ally when it entered an aura, which has to end what it began; null if its present side counts.</param>
public readonly record struct AffectedTarget(
    SceneObject? SceneObject, PlayerController? PlayerController, HealthController? HealthController, Vector3 HitPointPosition = default, bool? WasAlly = null)
{
    public bool IsPlayer => PlayerController.Exists();

    public bool HasHealthController => HealthController.Exists();

    public static AffectedTarget GetTarget(SceneObject touched) =>
        new(touched, touched.GetComponent<PlayerController>(), touched.GetComponent<HealthController>(), touched.Transform.Position);
}
