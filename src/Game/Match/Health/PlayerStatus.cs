namespace Game.Match.Health;

/// <summary>Where a player moves.</summary>
public enum PlayerStatus
{
    Ground,
    OnWater,
    UnderWater,
    Flying,
}
