namespace Game.Match.Health;

/// <summary>Takes a share off all damage that its object suffers, but for some origins.</summary>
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
