namespace Engine.Network;

/// <summary>The first byte of every message between server and client.</summary>
internal enum MessageKind : byte
{
    /// <summary>A record that is passed to its handler.</summary>
    Record = 1,
    Call,
    Ping,
    Pong,

    /// <summary>Changes of any number of components.</summary>
    State,

    /// <summary>The complete state of one component that is new to the client.</summary>
    Component,

    /// <summary>A client's request for <see cref="Component"/>.</summary>
    ComponentRequest,
    Spawn,

    /// <summary>The initial objects follow; they start together after the last one has arrived.</summary>
    SpawnStarted,
    SpawnFinished,
    Unspawn,
    Owner,
}
