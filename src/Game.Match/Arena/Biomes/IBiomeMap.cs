using System.Numerics;

namespace Game.Match.Arena;

/// <summary>Tells the ground of an arena.</summary>
public interface IBiomeMap
{
    /// <summary>The ground at a place; nothing outside of the arena.</summary>
    BiomeTuple this[Vector2 position] { get; }
}
