using Game.Match.Simulation;

namespace Game.Match.Abilities;

/// <summary>Turns the times of graphs into ticks.</summary>
internal static class GraphTime
{
    /// <summary>Begun ticks count; a time without end is none.</summary>
    public static int ToTicks(float seconds)
    {
        var ticks = MathF.Ceiling(seconds * GameConstants.TicksPerSecond);
        return MathF.Abs(ticks) < int.MaxValue ? (int)ticks : 0;
    }
}
