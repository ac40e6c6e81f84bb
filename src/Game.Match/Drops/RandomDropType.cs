namespace Game.Match.Drops;

/// <summary>What a lucky drop holds.</summary>
public enum RandomDropType
{
    MedKit = 0,
    Weapon = 1,
    Consumables = 2,
}
