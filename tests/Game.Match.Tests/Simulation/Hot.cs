/*
 * A biome component that answers that it is not safe.
 */
using Game.Match.Arena;

namespace Game.Match.Tests.Simulation;

public sealed partial class Hot : Component, ISafeBiome
{
    public bool IsSafeBiome() => false;
}
