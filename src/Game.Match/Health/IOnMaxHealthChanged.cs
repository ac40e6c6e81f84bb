namespace Game.Match.Health;

/// <summary>Hears when its object can become healthier, or less so, than before.</summary>
public interface IOnMaxHealthChanged
{
    void OnMaxHealthChanged(int oldMaxHealth, int newMaxHealth, HealthData currentHealth);
}
