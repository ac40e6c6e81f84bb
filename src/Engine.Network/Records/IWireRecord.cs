namespace Engine.Network;

/// <summary>A record that serialises itself; the code is generated for types with <see cref="WireAttribute"/>.</summary>
public interface IWireRecord<TSelf> where TSelf : IWireRecord<TSelf>
{
    void Write(NetworkWriter writer);

    static abstract TSelf Read(NetworkReader reader);
}
