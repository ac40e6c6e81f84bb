namespace Game.Match.Inventory;

/// <summary>The slots for skills in a player's inventory.</summary>
public enum InventorySlotType : byte
{
    None = 0,
    Special = 1,
    FirstWeapon = 2,
    SecondWeapon = 3,
    ThirdWeapon = 4,
    FirstConsumable = 5,
    SecondConsumable = 6,
    ThirdConsumable = 7,
    FirstMedKit = 8,
    SecondMedKit = 9,
    FourthWeapon = 10,
    TriggeredAbility = 11,
}
