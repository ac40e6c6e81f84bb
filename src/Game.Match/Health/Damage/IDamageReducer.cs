namespace Game.Match.Health;

/// <summary>Changes the damage that its object takes, whatever it comes from.</summary>
public interface IDamageReducer
{
    int ReduceDamage(int damage, ChangeHealthOrigin origin);
}
