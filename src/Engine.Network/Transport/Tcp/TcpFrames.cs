namespace Engine.Network;

/// <summary>The first bytes of a match connection, which tell it from strays.</summary>
internal static class TcpGreeting
{
    public static ReadOnlySpan<byte> Content => "match-1"u8;
}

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
