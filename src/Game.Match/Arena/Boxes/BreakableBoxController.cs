using Engine.Physics;
using Game.Match.Health;
using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>Something solid that breaks when it has taken enough.</summary>
[Reusable]
public abstract partial class BreakableBoxController : GameNetworkBehaviour, IHealth
{
    public bool IsDestroy => GetComponent<HealthController>() is { } health && health.IsDead();

    /// <summary>How long its pieces lie there.</summary>
    protected abstract float SecondsInPieces { get; }

    /// <summary>Gives the way free at once.</summary>
    public virtual void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
        foreach (var collider in GetComponents<Collider>())
            collider.Enabled = false;

        UnspawnAfterDelay(SecondsInPieces);
    }
}
