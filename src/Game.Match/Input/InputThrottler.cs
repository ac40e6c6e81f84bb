using Game.Match.Simulation;
using Game.Platform.Collections;

namespace Game.Match.Input;

/// <summary>Stores the ticks of a player's last inputs of one kind, and refuses an input that comes too soon after the oldest of them.</summary>
public sealed class InputThrottler(int maxInputs)
{
    private readonly CircularBuffer<int> _ticks = new(maxInputs, int.MinValue);

    public bool IsThrottled(int tick)
    {
        if (_ticks.Oldest >= 0 && tick - _ticks.Oldest < GameConstants.TicksPerSecond)
            return true;

        _ticks.Add(tick);
        return false;
    }
}
