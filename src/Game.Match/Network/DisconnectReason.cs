namespace Game.Match.Network;

/// <summary>Why a client lost its match.</summary>
public enum DisconnectReason
{
    Unknown,
    HighLatency,
    NetworkUnreachable,
    ServerInternalError,
    ClosedConnection,
}
