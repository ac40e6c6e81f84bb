using Game.Platform.Objects;

namespace Game.Match.Health;

/// <summary>
/// The shields that absorb damage in place of a health: first those of the template, then the active one, which is gained during the match.
/// </summary>
[Reusable]
internal sealed partial class HealthShields(HealthController health)
{
    private Shield[] _inherited = [];
    private Shield? _active;

    public void Setup() => _inherited = health.GetComponents<Shield>();

    /// <summary>Sets, raises or lowers the active shield.</summary>
    public void Set(int protectAmount, ChangeHealthOrigin origin, bool infinite, bool skipSound, bool overrideAmount)
    {
        var before = _active.Exists() ? _active.Protection : 0;
        if ((before < 1 && protectAmount < 1) || (overrideAmount && protectAmount < before))
            return;

        RemoveActive();

        var protection = Math.Max(0, Math.Min(health.ShieldLimit, overrideAmount ? protectAmount : protectAmount + before));
        _active = health.SceneObject.AddComponent<Shield>();
        _active.Setup(protection, infinite);
        health.Store(health.CurrentHealth, protection, origin, skipShieldSound: skipSound);
        if (before < protection || protectAmount < 1)
            return;

        foreach (var observer in health.SceneObject.Each<IHealth>())
            observer.OnAddedShield();
    }

    public void RemoveActive()
    {
        if (_active.Exists())
            Remove(_active);
    }

    /// <summary>Lets the shields absorb damage, which wears them out, and returns the rest.</summary>
    public int Absorb(int damage, ChangeHealthOrigin origin)
    {
        foreach (var shield in _inherited)
        {
            if (shield.Exists())
                damage = Apply(shield, damage, origin);

            if (damage == 0)
                return 0;
        }

        return _active.Exists() ? Apply(_active, damage, origin) : damage;
    }

    /// <summary>Predicts the rest of a damage that the shields would not absorb.</summary>
    public int Foresee(int damage)
    {
        foreach (var shield in _inherited)
            damage -= ProtectionOf(shield, damage);

        return damage - ProtectionOf(_active, damage);
    }

    /// <summary>Predicts the rest of a damage that the shields which never wear out would not absorb.</summary>
    public int ForeseeInfinite(int damage)
    {
        foreach (var shield in _inherited)
        {
            if (shield.Exists() && shield.Infinite)
                damage -= ProtectionOf(shield, damage);
        }

        return damage;
    }

    private static int ProtectionOf(Shield? shield, int damage) => shield.Exists() ? shield.CalculateShieldProtection(damage) : 0;

    private int Apply(Shield shield, int damage, ChangeHealthOrigin origin)
    {
        if (shield.HasDamageMultiplier)
            damage = (int)(damage * shield.DamageMultiplier);

        var absorbed = shield.CalculateShieldProtection(damage);
        if (shield.Infinite)
            return damage - absorbed;

        shield.Protection -= absorbed;
        if (ReferenceEquals(shield, _active))
            health.Store(health.CurrentHealth, health.CurrentShield - absorbed, origin);

        if (shield.Protection <= 0)
            Remove(shield);

        return damage - absorbed;
    }

    private void Remove(Shield shield)
    {
        shield.Destroy();
        if (ReferenceEquals(shield, _active))
            _active = null;
    }
}
