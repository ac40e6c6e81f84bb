using Engine.Network;

namespace Game.Match.Movement;

/// <summary>Where the server had one character.</summary>
[Wire]
public readonly partial record struct SyncState(uint PlayerNetId, PlayerState PlayerState)
{
    /// <summary>The fewest bytes that a state takes.</summary>
    public const int SmallestSize = 10;
}
