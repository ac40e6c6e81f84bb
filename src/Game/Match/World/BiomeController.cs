/*
 * Keeps CurrentBiome up to date by looking up the biome at its position on every third fixed
 * update.
 */
using Game.Match.Core;

namespace Game.Match.World;

/// <summary>Follows the ground under its character.</summary>
public sealed partial class BiomeController : GameBehaviour, IGameFixedUpdateObserver
{
    private const int TicksUpdate = 3;

    private int _tickCounter;

    public BiomeType CurrentBiome { get; private set; }

    public void FixedUpdateLoop()
    {
        // The counter starts at 0, so calls 1, 4, 7 and so on do the lookup.
        if (--_tickCounter > 0)
            return;

        _tickCounter = TicksUpdate;
        CurrentBiome = GameCore.Instance!.BiomeManager.GetBiome(Transform.Position).Type;
    }
}
