namespace Game.Match.Health;

/// <summary>Observes the health of its object.</summary>
public interface IHealth
{
    void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
    }

    void OnAddedShield()
    {
    }

    void OnHealed(ChangeHealthOrigin origin)
    {
    }

    void OnRevive()
    {
    }

    /// <summary>
    /// Called when the object can no longer act: it is knocked down or dead, finally or until it respawns. The method for the exact state is
    /// called next.
    /// </summary>
    void OnFall()
    {
    }

    /// <summary>Called when the object was knocked down.</summary>
    void OnGround(SceneObject? attacker)
    {
    }

    /// <summary>Called when the object died, and does not come back.</summary>
    void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
    }

    void OnRespawn()
    {
    }
}

/// <summary>Shows that a hit on its object was critical.</summary>
public interface ICriticalHit
{
    void PlayCriticalHitEffect();
}

/// <summary>Observes changes of its object's maximum health.</summary>
public interface IOnMaxHealthChanged
{
    void OnMaxHealthChanged(int oldMaxHealth, int newMaxHealth, HealthData currentHealth);
}
