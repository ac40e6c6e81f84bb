namespace Engine.Network;

/// <summary>The first bytes of a match connection, by which others are recognised and refused.</summary>
internal static class TcpGreeting
{
    public static ReadOnlySpan<byte> Content => "match-1"u8;
}

/// <summary>The kind of a frame on a TCP connection; the first four are messages on the channel with that number.</summary>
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
