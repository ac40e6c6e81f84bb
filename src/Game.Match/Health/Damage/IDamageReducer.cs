namespace Game.Match.Health;

/// <summary>Changes the damage that its object takes, whatever it comes from.</summary>
public interface IDamageReducer
{
    int ReduceDamage(int damage, ChangeHealthOrigin origin);

    /// <summary>For those who care whose damage it is.</summary>
    int ReduceDamage(int damage, ChangeHealthOrigin origin, SceneObject? attacker) => ReduceDamage(damage, origin);
}
