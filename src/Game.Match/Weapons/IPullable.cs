using System.Numerics;

namespace Game.Match.Weapons;

/// <summary>A thing that specials can drag, though nobody plays it.</summary>
public interface IPullable
{
    /// <summary>On the server, puts the thing elsewhere, for everybody; it keeps its height.</summary>
    void SyncWarp(Vector3 position);
}
