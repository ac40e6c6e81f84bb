using Game.Platform.Objects;

namespace Game.Match.Health;

/// <remarks>Shields of the template come before the active one, which is given and grows during the match.</remarks>
public partial class HealthController
{
    /// <summary>On the server, takes one shield's part off a damage.</summary>
    public int ApplyShield(Shield shield, int damage, ChangeHealthOrigin origin)
    {
        if (!ServerOnly())
            return 0;

        if (shield.HasDamageMultiplier)
            damage = (int)(damage * shield.DamageMultiplier);

        var absorbed = shield.CalculateShieldProtection(damage);
        if (shield.Infinite)
            return damage - absorbed;

        shield.Protection -= absorbed;
        if (ReferenceEquals(shield, _shield))
            Store(CurrentHealth, CurrentShield - absorbed, origin);

        if (shield.Protection <= 0)
            Remove(shield);

        return damage - absorbed;
    }

    /// <summary>On the server, gives the owner a shield, or adds to the one it has.</summary>
    /// <param name="protectAmount">How much it takes.</param>
    /// <param name="origin">What gives it.</param>
    /// <param name="infinite">It never wears out.</param>
    /// <param name="skipSound">Clients play no sound.</param>
    /// <param name="overrideAmount">Replaces the present shield, unless that is stronger, in place of adding to it.</param>
    public void SetShield(int protectAmount, ChangeHealthOrigin origin, bool infinite, bool skipSound, bool overrideAmount)
    {
        if (!ServerOnly())
            return;

        var before = 0;
        if (_shield.Exists())
        {
            before = _shield.Protection;
            if ((before < 1 && protectAmount < 1) || (overrideAmount && protectAmount < before))
                return;

            Remove(_shield);
        }

        var protection = Math.Max(0, Math.Min(MaxShield, overrideAmount ? protectAmount : protectAmount + before));
        _shield = SceneObject.AddComponent<Shield>();
        _shield.Setup(protection, infinite);
        Store(CurrentHealth, protection, origin, skipShieldSound: skipSound);
        if (before < protection)
            return;

        foreach (var observer in SceneObject.Each<IHealth>())
            observer.OnAddedShield();
    }

    private void Remove(Shield shield)
    {
        shield.Destroy();
        if (ReferenceEquals(shield, _shield))
            _shield = null;
    }

    private int ReduceByPassiveShields(int damage)
    {
        foreach (var shield in _inheritedShields)
        {
            if (shield.Exists() && shield.Infinite)
                damage -= ProtectionOf(shield, damage);
        }

        return damage;
    }
}
