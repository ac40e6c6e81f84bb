namespace Game.Match.Players;

/// <summary>Where a player moves.</summary>
public enum PlayerStatus
{
    Ground,
    OnWater,
    UnderWater,
    Flying,
}
