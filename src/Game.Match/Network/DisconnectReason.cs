namespace Game.Match.Network;

/// <summary>The reasons why a client has left its match.</summary>
public enum DisconnectReason
{
    Unknown,
    HighLatency,
    NetworkUnreachable,
    ServerInternalError,
    ClosedConnection,
}
