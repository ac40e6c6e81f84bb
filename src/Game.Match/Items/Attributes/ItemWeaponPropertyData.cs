namespace Game.Match.Items;

/// <summary>What the weapon upgrades of players do to their weapons.</summary>
public sealed partial class ItemWeaponPropertyData : DataAsset
{
    [Field] public List<WeaponPropertyBonus> Data { get; set; } = [];

    public bool Contains(string itemAttribute) => Data.Exists(bonus => bonus.ItemAttribute == itemAttribute);

    /// <summary>The bonus of an attribute that has one.</summary>
    public WeaponPropertyBonus GetWeaponPropertyBonus(string itemAttribute) => Data.First(bonus => bonus.ItemAttribute == itemAttribute);
}
