namespace Game.Match.Health;

/// <summary>Hears what happens to its object's health.</summary>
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

    /// <summary>Can act no more: knocked down, or dead, be it for good or until its return. Comes before what tells these apart.</summary>
    void OnFall()
    {
    }

    /// <summary>Knocked down.</summary>
    void OnGround(SceneObject? attacker)
    {
    }

    /// <summary>Dead for good.</summary>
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

/// <summary>Hears when its object can become healthier, or less so, than before.</summary>
public interface IOnMaxHealthChanged
{
    void OnMaxHealthChanged(int oldMaxHealth, int newMaxHealth, HealthData currentHealth);
}
