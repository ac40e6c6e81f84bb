using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>The effects of weapon upgrades on the values of weapons.</summary>
public sealed partial class ItemWeaponPropertyData : DataAsset
{
    [Field] public List<WeaponPropertyBonus> Data { get; set; } = [];

    public bool Contains(string itemAttribute) => Data.Exists(bonus => bonus.ItemAttribute == itemAttribute);

    /// <summary>Changes all values of a weapon that belong to an attribute.</summary>
    /// <param name="itemAttribute">The attribute's key.</param>
    /// <param name="skill">The weapon in the owner's inventory.</param>
    /// <param name="value">The owner's value of the attribute.</param>
    public void Apply(string itemAttribute, SkillProfile skill, float value)
    {
        foreach (var bonus in Data)
        {
            if (bonus.ItemAttribute == itemAttribute)
                bonus.Apply(skill, value);
        }
    }
}
