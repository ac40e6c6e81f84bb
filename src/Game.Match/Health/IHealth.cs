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

    /// <summary>Knocked down.</summary>
    void OnGround(SceneObject? attacker)
    {
    }

    void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
    }

    void OnRespawn()
    {
    }
}
