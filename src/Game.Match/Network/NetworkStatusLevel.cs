namespace Game.Match.Network;

/// <summary>The quality of a connection.</summary>
public enum NetworkStatusLevel
{
    Good,
    Normal,
    Bad,
    VeryBad,
}
