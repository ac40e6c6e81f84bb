namespace Game.Match.Health;

/// <summary>Reduces all damage to its object by a share, except damage of some origins.</summary>
public sealed class DamageReducerController : Behaviour, IDamageReducer
{
    private readonly List<ChangeHealthOrigin> _exceptOrigins = [];
    private float _percentage;

    public void Setup(float percentage, params ChangeHealthOrigin[] exceptOrigins)
    {
        _percentage = percentage;
        _exceptOrigins.Clear();
        _exceptOrigins.AddRange(exceptOrigins);
    }

    public int ReduceDamage(int damage, ChangeHealthOrigin origin) =>
        _exceptOrigins.Contains(origin) ? damage : (int)MathF.Ceiling(damage - _percentage * damage);
}
