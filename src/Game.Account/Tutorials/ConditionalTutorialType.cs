namespace Game.Account.Tutorials;

/// <summary>The tutorials about the menus. A reminder can lead to each of them.</summary>
public enum ConditionalTutorialType : byte
{
    CharUpgrade = 0,
    ItemEquip = 1,
    FirstItem = 3,
    PendingChestUnlock = 5,
    PendingChestOpen = 6,
    ChestsSlotsFull = 7,
    PresentTrophyRoad = 8,
    FirstWeaponAttribute = 9,
    WeaponPointsAvailable = 10,
    NewCharUpgradeSystem = 11,
    ItemEquip2d = 12,
    CharUpgrade2d = 13,
    WeaponPointsAvailable2d = 14,
    None = 255,
}
