namespace Game.Match.Players;

/// <summary>The places in which a player can move.</summary>
public enum PlayerStatus
{
    Ground,
    OnWater,
    UnderWater,
    Flying,
}
