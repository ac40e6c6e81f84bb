namespace Engine.Network;

/// <summary>What an object is to a client.</summary>
internal enum Ownership : byte
{
    None,

    /// <summary>The object takes calls from this client.</summary>
    Owned,

    /// <summary>And it is the client's player.</summary>
    Player,
}
