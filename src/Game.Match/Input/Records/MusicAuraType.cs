namespace Game.Match.Input;

/// <summary>What a player's music does to those who hear it.</summary>
public enum MusicAuraType
{
    None,
    Heal,
    Speed,
    Damage,
    All,
}
