using Engine.Network;

namespace Game.Match.Movement;

/// <summary>The server's state of one character.</summary>
[Wire]
public readonly partial record struct SyncState(uint PlayerNetId, PlayerState PlayerState)
{
    /// <summary>The smallest size of a serialized state in bytes.</summary>
    public const int SmallestSize = 10;
}
