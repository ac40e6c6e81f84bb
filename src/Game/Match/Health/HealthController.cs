using Engine;
using Game.Match.Core;

namespace Game.Match.Health;

/// <summary>The health of a player or of anything else that can be damaged.</summary>
public abstract partial class HealthController : GameNetworkBehaviour
{
    /// <summary>Knocked down: who, by whom and with what.</summary>
    public event Action<SceneObject, SceneObject?, ChangeHealthOrigin>? OnGround;

    public event Action<SceneObject>? OnRevive;

    /// <summary>The health that the owner starts with, before levels and items.</summary>
    [Field] public int MaxHealth { get; set; }

    /// <summary>Knocked down, to be revived or to die.</summary>
    public abstract bool IsOnGround { get; }

    /// <summary>Why the health changed last.</summary>
    public ChangeHealthOrigin LastChangeHealthOrigin { get; protected set; }

    public abstract bool IsDead();

    /// <summary>On the server, hurts the owner; false when nothing of it came through.</summary>
    public abstract bool TakeDamage(int damage, SceneObject? attackerObj, ChangeHealthOrigin origin, bool bypassInvincibility, bool isCritical);

    protected void RaiseOnGround(SceneObject? attacker, ChangeHealthOrigin origin) => OnGround?.Invoke(SceneObject, attacker, origin);

    protected void RaiseOnRevive() => OnRevive?.Invoke(SceneObject);
}
