namespace Game.Match.Health;

/// <summary>Changes the damage that its object takes, from hits as well as from fire, poison and other causes.</summary>
public interface IDamageReducer
{
    int ReduceDamage(int damage, ChangeHealthOrigin origin);

    /// <summary>Returns the reduced damage. Override this method if it depends on the attacker.</summary>
    int ReduceDamage(int damage, ChangeHealthOrigin origin, SceneObject? attacker) => ReduceDamage(damage, origin);
}
