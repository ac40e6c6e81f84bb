using Protos;

namespace Game.Account.Characters;

/// <summary>Reads a weapon's id, such as "bow_focus_shot", and distributes points over its attributes.</summary>
public static class WeaponUpgradeExtensions
{
    extension(WeaponUpgrade weapon)
    {
        /// <summary>The weapon's kind: "bow".</summary>
        public string Name => GetName(weapon.WeaponId);

        /// <summary>The weapon's variant: "focus_shot".</summary>
        public string TypeKey => weapon.WeaponId.Split('_', 2)[^1];

        public int UsedPoints => (int)weapon.Skills.Values.Sum(static points => points);
    }

    /// <summary>The weapon's kind: its id up to the first underscore.</summary>
    public static string GetName(string weaponId) => weaponId.Split('_', 2)[0];

    /// <param name="value">The points; -1 if the weapon lacks the attribute.</param>
    public static bool GetAttributeValue(this WeaponUpgrade weapon, string attributeName, out int value)
    {
        var isKnown = weapon.Skills.TryGetValue(attributeName, out var points);
        value = isKnown ? (int)points : -1;
        return isKnown;
    }

    /// <summary>True if a point is available and the attribute is below its maximum.</summary>
    public static bool CanIncreaseAttribute(this WeaponUpgrade weapon, string attributeName, MetagameCharacterUpgradeConfig config) =>
        weapon.WeaponPointsAvailable > 0 && weapon.GetAttributeValue(attributeName, out var value) && value < (config.GetAttribute(weapon.WeaponId, attributeName)?.MaxUpgrades ?? 0);

    public static bool CanDecreaseAttribute(this WeaponUpgrade weapon, string attributeName) => weapon.GetAttributeValue(attributeName, out var value) && value > 0;

    /// <summary>Spends a point on an attribute, if that is possible.</summary>
    public static bool IncreaseAttribute(this WeaponUpgrade weapon, string attributeName, MetagameCharacterUpgradeConfig config)
    {
        if (!weapon.CanIncreaseAttribute(attributeName, config))
            return false;

        weapon.Skills[attributeName]++;
        weapon.WeaponPointsAvailable--;
        return true;
    }

    /// <summary>Takes a point back from an attribute; false if it has none.</summary>
    public static bool DecreaseAttribute(this WeaponUpgrade weapon, string attributeName)
    {
        if (!weapon.CanDecreaseAttribute(attributeName))
            return false;

        weapon.Skills[attributeName]--;
        weapon.WeaponPointsAvailable++;
        return true;
    }
}
