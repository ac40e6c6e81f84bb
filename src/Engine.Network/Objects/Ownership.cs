namespace Engine.Network;

/// <summary>The relation of a client to an object.</summary>
internal enum Ownership : byte
{
    None,

    /// <summary>The client owns the object, which accepts its calls.</summary>
    Owned,

    /// <summary>The object is the client's player object, which it also owns.</summary>
    Player,
}
