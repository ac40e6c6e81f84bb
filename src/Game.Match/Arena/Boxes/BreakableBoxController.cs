using Engine.Physics;
using Game.Match.Health;
using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>A solid object that breaks after enough damage.</summary>
[Reusable]
public abstract partial class BreakableBoxController : GameNetworkBehaviour, IHealth
{
    public bool IsDestroy => GetComponent<HealthController>() is { } health && health.IsDead();

    /// <summary>How long the broken pieces stay, in seconds.</summary>
    protected abstract float SecondsInPieces { get; }

    /// <summary>Opens the way at once, while the pieces still lie there.</summary>
    public virtual void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
        foreach (var collider in GetComponents<Collider>())
            collider.Enabled = false;

        UnspawnAfterDelay(SecondsInPieces);
    }
}
