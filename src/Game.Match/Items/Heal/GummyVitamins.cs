using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Items;

/// <summary>Decides at which heals a player's gummy vitamins are seen, or heard. Of heals that come fast, only some are.</summary>
/// <param name="player">The player, with or without vitamins.</param>
/// <param name="pause">The smallest number of ticks between two such heals.</param>
internal sealed class GummyVitamins(PlayerController player, int pause)
{
    private int _lastTick;

    public bool AreTaken => player.Profile?.HasItem("gummy_vitamins") == true;

    /// <summary>Returns whether to show the vitamins at a heal in this tick, and begins the next pause if so.</summary>
    public bool TryShow()
    {
        if (!AreTaken || GameCore.Tick - _lastTick < pause)
            return false;

        _lastTick = GameCore.Tick;
        return true;
    }
}
