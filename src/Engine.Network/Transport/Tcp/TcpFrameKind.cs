namespace Engine.Network;

/// <summary>What a frame on a TCP connection holds; the first four are messages on the channel of that number.</summary>
internal enum TcpFrameKind : byte
{
    FirstChannel = 0,
    LastChannel = NetworkChannels.Count - 1,
    Hello,
    Welcome,
    Ping,
    Pong,
    Farewell,
}
