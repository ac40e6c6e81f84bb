namespace Game.Match.Network;

/// <summary>What is wrong with a connection.</summary>
public enum StatusProblemType
{
    PacketLoss,
    HighPing,
}
