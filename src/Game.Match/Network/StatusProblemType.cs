namespace Game.Match.Network;

/// <summary>The kinds of problems of a connection.</summary>
public enum StatusProblemType
{
    PacketLoss,
    HighPing,
}
