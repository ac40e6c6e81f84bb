namespace Game.Match.Network;

/// <summary>The severity of a line that the server sends for a client's log.</summary>
public enum MsgLevel
{
    Debug = 0,
    Info = 1,
    Warning = 2,
    Error = 3,
    Fatal = 4,
}
