namespace Engine.Network;

/// <summary>The first byte of everything that travels between server and client.</summary>
internal enum MessageKind : byte
{
    /// <summary>A record with a handler of its own.</summary>
    Record = 1,
    Call,
    Ping,
    Pong,

    /// <summary>Changes of any number of components.</summary>
    State,

    /// <summary>The whole state of one component that is new to the client.</summary>
    Component,

    /// <summary>A client asks for <see cref="Component"/>.</summary>
    ComponentRequest,
    Spawn,

    /// <summary>The first objects follow; none starts before the last one is there.</summary>
    SpawnStarted,
    SpawnFinished,
    Unspawn,
    Owner,
}
