namespace Game.Match.Input;

/// <summary>The effects of a player's music on its listeners.</summary>
public enum MusicAuraType
{
    None,
    Heal,
    Speed,
    Damage,
    All,
}
