namespace Engine.Network;

/// <summary>The first bytes of a match connection, which tell it from strays.</summary>
internal static class TcpGreeting
{
    public static ReadOnlySpan<byte> Content => "match-1"u8;
}
