namespace Game.Match.Inventory;

/// <summary>The reasons why a skill lies on the ground.</summary>
public enum DropOrigin : byte
{
    Death = 1,
    Steal = 2,
    LuckyDrop = 3,
    SwapWeapon = 4,
}
