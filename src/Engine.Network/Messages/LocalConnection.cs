namespace Engine.Network;

/// <summary>One direction between the two sides of a host.</summary>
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
