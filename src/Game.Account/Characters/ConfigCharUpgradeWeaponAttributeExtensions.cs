using Protos;

namespace Game.Account.Characters;

/// <summary>Computes how upgrade points change a weapon's attribute.</summary>
public static class ConfigCharUpgradeWeaponAttributeExtensions
{
    /// <summary>The attribute's factor, rounded to two decimals and at least 1.</summary>
    public static decimal Multiplier(IReadOnlyList<float> progression, int currentPoints)
    {
        if (currentPoints <= 0 || progression.Count == 0)
            return 1;

        var factor = (decimal)(double)progression[Math.Min(currentPoints, progression.Count) - 1];
        return decimal.Round(Math.Max(1, factor), 2);
    }

    public static decimal GetMultiplier(this ConfigCharUpgradeWeaponAttribute attribute, int points) => Multiplier(attribute.Progression, points);

    /// <summary>The increase by the points, for instance 0.15 for a factor of 1.15.</summary>
    public static decimal GetMultiplier(this ProfileWeaponAttribute attribute, int points) => Multiplier(attribute.Progression, points) - 1;

    /// <summary>The increase by the points, in per cent.</summary>
    public static int GetIntegerMultiplier(this ConfigCharUpgradeWeaponAttribute attribute, int points) => (int)decimal.Round((attribute.GetMultiplier(points) - 1) * 100);
}
