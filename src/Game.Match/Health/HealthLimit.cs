using Game.Match.Simulation;

namespace Game.Match.Health;

/// <summary>How healthy the owner of a health can be, and how that changes during a match.</summary>
[Reusable]
internal sealed partial class HealthLimit(HealthController health)
{
    private const float LeastShareOfInitial = 0.5f;

    private int _least;

    /// <summary>The maximum before anything raised or lowered it.</summary>
    public int Initial { get; set; }

    public void Setup()
    {
        Initial = health.MaxHealth;
        _least = (int)MathF.Round(LeastShareOfInitial * Initial);
    }

    /// <summary>Sets the maximum; what is gained heals as well.</summary>
    public void Change(int maximum, ChangeHealthOrigin origin)
    {
        var before = health.MaxHealth;
        var current = health.CurrentHealth;
        maximum = HealthController.Saturate(Math.Max(maximum, _least));
        health.MaxHealth = maximum;
        var isGain = origin != ChangeHealthOrigin.ResetMaxHealth && before < maximum;
        health.Store(isGain ? current + maximum - before : Math.Min(current, maximum), health.CurrentShield, origin);
        health.NotifyMaxHealth(before);
        if (origin != ChangeHealthOrigin.Unknown)
            health.RpcStartChangeMaxHealthEffect(origin);
    }

    public void Increase(int increment, ChangeHealthOrigin origin)
    {
        var target = (int)Math.Clamp((long)health.MaxHealth + increment, _least, short.MaxValue);
        if (target != health.MaxHealth)
            Change(target, origin);
    }

    /// <summary>Makes the owner as healthy as this, without a shield, as if it had started so.</summary>
    public void Force(int maximum)
    {
        health.MaxHealth = Initial = HealthController.Saturate(maximum);
        health.StoreWithoutShield(health.MaxHealth, ChangeHealthOrigin.ForceMaxHealth);
    }

    /// <summary>When a match starts, makes the owner healthier by what it is worth.</summary>
    public void AddBonus(float factor)
    {
        health.MaxHealth = HealthController.Saturate((int)MathF.Ceiling(health.MaxHealth * factor));
        health.StoreWithoutShield(health.MaxHealth, ChangeHealthOrigin.HealStartOfGame);
    }
}
