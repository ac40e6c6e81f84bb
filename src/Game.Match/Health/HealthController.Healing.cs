using Game.Platform.Objects;
using Game.Platform.Ui;

namespace Game.Match.Health;

public partial class HealthController
{
    /// <summary>On the server, heals the owner; one who is down only when forced.</summary>
    public virtual void Heal(int amount, ChangeHealthOrigin origin, bool force)
    {
        if (!ServerOnly() || amount <= 0 || (IsDead() && !force))
            return;

        if (!_changeHealthOriginsToAvoidAmplifying.Contains(origin))
        {
            amount = (int)MathF.Ceiling(HealModifier * amount);
            foreach (var amplifier in SceneObject.Each<IHealAmplifier>())
                amount = amplifier.Amplify(amount, origin);
        }

        Store(Math.Min(CurrentHealth + amount, MaxHealth), CurrentShield, origin);
        foreach (var observer in SceneObject.Each<IHealth>())
            observer.OnHealed(origin);
    }

    /// <inheritdoc cref="Heal"/>
    public void HealAmount(int amount, ChangeHealthOrigin origin, bool force)
    {
        if (ServerOnly())
            Heal(amount, origin, force);
    }

    /// <summary>The same by a percentage of the maximum, 100 for all of it.</summary>
    public void HealPercent(float healPercent, ChangeHealthOrigin origin, bool force)
    {
        if (ServerOnly())
            Heal((int)MathF.Round(healPercent / 100 * MaxHealth), origin, force);
    }

    /// <summary>On the server, sets how healthy the owner can be; what is gained heals as well.</summary>
    public void ChangeMaxHealth(int newMaxHealth, ChangeHealthOrigin changeOrigin)
    {
        if (!ServerOnly())
            return;

        var before = MaxHealth;
        var health = CurrentHealth;
        newMaxHealth = Saturate(Math.Max(newMaxHealth, _minimumMaxHealthAllowed));
        MaxHealth = newMaxHealth;
        var isGain = changeOrigin != ChangeHealthOrigin.ResetMaxHealth && before < newMaxHealth;
        Store(isGain ? health + newMaxHealth - before : Math.Min(health, newMaxHealth), CurrentShield, changeOrigin);
        NotifyMaxHealth(before);
        if (changeOrigin != ChangeHealthOrigin.Unknown)
            RpcStartChangeMaxHealthEffect(changeOrigin);
    }

    public void IncreaseMaxHealth(int healthIncrement, ChangeHealthOrigin changeOrigin)
    {
        if (!ServerOnly() || IsDead())
            return;

        var target = (int)Math.Clamp((long)MaxHealth + healthIncrement, _minimumMaxHealthAllowed, short.MaxValue);
        if (target != MaxHealth)
            ChangeMaxHealth(target, changeOrigin);
    }

    /// <summary>The same by a share of the initial maximum; less than 0 lowers it.</summary>
    public void IncreaseMaxHealth(float percentage, ChangeHealthOrigin changeOrigin) =>
        IncreaseMaxHealth((int)MathF.Round(InitialMaxHealth * percentage), changeOrigin);

    public void ResetMaxHealth() => ChangeMaxHealth(InitialMaxHealth, ChangeHealthOrigin.ResetMaxHealth);

    /// <summary>On the server, makes the owner as healthy as this, without a shield.</summary>
    public void ForceSetMaxHealth(int value)
    {
        if (!ServerOnly())
            return;

        MaxHealth = InitialMaxHealth = Saturate(value);
        StoreWithoutShield(MaxHealth, ChangeHealthOrigin.ForceMaxHealth);
    }

    /// <summary>On the server, when a match starts, makes the owner healthier by what it is worth.</summary>
    public void SetMaxHealthBonus(float bonus)
    {
        if (!ServerOnly())
            return;

        MaxHealth = Saturate((int)MathF.Ceiling(MaxHealth * bonus));
        StoreWithoutShield(MaxHealth, ChangeHealthOrigin.HealStartOfGame);
    }

    private void StoreWithoutShield(int health, ChangeHealthOrigin origin)
    {
        // A shield that clients no longer see must not go on protecting.
        if (_shield.Exists())
            Remove(_shield);

        Store(health, shield: 0, origin);
    }
}
