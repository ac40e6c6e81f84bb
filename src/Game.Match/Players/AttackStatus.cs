namespace Game.Match.Players;

/// <summary>Temporary properties of a player's attacks.</summary>
public enum AttackStatus
{
    None = 0,
    Critical = 1,
    Poison = 2,
}
