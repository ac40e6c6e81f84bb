namespace Engine.Network;

/// <summary>A record that knows its own form on the wire; <see cref="WireAttribute"/> lets the compiler write it.</summary>
public interface IWireRecord<TSelf> where TSelf : IWireRecord<TSelf>
{
    void Write(NetworkWriter writer);

    static abstract TSelf Read(NetworkReader reader);
}
