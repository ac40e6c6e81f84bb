namespace Game.Match.Players;

/// <summary>What is special about a player's attacks for now.</summary>
public enum AttackStatus
{
    None = 0,
    Critical = 1,
    Poison = 2,
}
