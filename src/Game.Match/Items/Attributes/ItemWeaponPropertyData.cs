namespace Game.Match.Items;

/// <summary>The effects of weapon upgrades on the values of weapons.</summary>
public sealed partial class ItemWeaponPropertyData : DataAsset
{
    [Field] public List<WeaponPropertyBonus> Data { get; set; } = [];

    public bool Contains(string itemAttribute) => Data.Exists(bonus => bonus.ItemAttribute == itemAttribute);

    /// <summary>The bonus of an attribute, which must exist.</summary>
    public WeaponPropertyBonus GetWeaponPropertyBonus(string itemAttribute) => Data.First(bonus => bonus.ItemAttribute == itemAttribute);
}
