namespace Engine.Network;

/// <summary>The connection between client and server of a host, in one direction.</summary>
internal sealed class LocalConnection(LocalInbox other, Action disconnect) : NetworkConnection
{
    public override string Address => "localhost";

    public override bool IsLocal => true;

    public override void Disconnect() => disconnect();

    private protected override bool Carry(int channel, ArraySegment<byte> message)
    {
        other.Add(message);
        return true;
    }
}
