using Game.Match.Simulation;

namespace Game.Match.Health;

/// <summary>The maximum of a health, and its changes during a match.</summary>
[Reusable]
internal sealed partial class HealthLimit(HealthController health)
{
    private const float LeastShareOfInitial = 0.5f;

    private int _least;

    /// <summary>The maximum before any change during the match.</summary>
    public int Initial { get; set; }

    public void Setup()
    {
        Initial = health.MaxHealth;
        _least = (int)MathF.Round(LeastShareOfInitial * Initial);
    }

    /// <summary>Sets the maximum. An increase also heals by the same amount.</summary>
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

    /// <summary>Sets the initial maximum and the present health to a value, and removes the shield.</summary>
    public void Force(int maximum)
    {
        health.MaxHealth = Initial = HealthController.Saturate(maximum);
        health.StoreWithoutShield(health.MaxHealth, ChangeHealthOrigin.ForceMaxHealth);
    }

    /// <summary>Multiplies the maximum by the owner's bonus when a match starts.</summary>
    public void AddBonus(float factor)
    {
        health.MaxHealth = HealthController.Saturate((int)MathF.Ceiling(health.MaxHealth * factor));
        health.StoreWithoutShield(health.MaxHealth, ChangeHealthOrigin.HealStartOfGame);
    }
}
