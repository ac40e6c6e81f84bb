namespace Engine.Network;

/// <summary>A record that serialises itself; <see cref="WireAttribute"/> lets the compiler write how.</summary>
public interface IWireRecord<TSelf> where TSelf : IWireRecord<TSelf>
{
    void Write(NetworkWriter writer);

    static abstract TSelf Read(NetworkReader reader);
}
