using System.Numerics;

namespace Game.Match.Weapons;

/// <summary>An object other than a player that specials can pull.</summary>
public interface IPullable
{
    /// <summary>On the server, moves the object on all machines. Its height does not change.</summary>
    void SyncWarp(Vector3 position);
}
