namespace Game.Match.Drops;

/// <summary>Kinds of lucky drops.</summary>
public enum RandomDropType
{
    MedKit = 0,
    Weapon = 1,
    Consumables = 2,
}
