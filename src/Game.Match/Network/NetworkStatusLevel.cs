namespace Game.Match.Network;

/// <summary>How good a connection is.</summary>
public enum NetworkStatusLevel
{
    Good,
    Normal,
    Bad,
    VeryBad,
}
