/*
 * Gives tests a component whose biome is not safe.
 */
using Engine;
using Game.Match.World;

namespace Game.Tests.Match.Core;

public sealed partial class Hot : Component, ISafeBiome
{
    public bool IsSafeBiome() => false;
}
