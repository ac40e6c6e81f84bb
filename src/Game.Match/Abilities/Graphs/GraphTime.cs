using Game.Match.Simulation;

namespace Game.Match.Abilities;

/// <summary>Converts the times of graphs into ticks.</summary>
internal static class GraphTime
{
    /// <summary>Rounds up to whole ticks. A time without end gives 0.</summary>
    public static int ToTicks(float seconds)
    {
        var ticks = MathF.Ceiling(seconds * GameConstants.TicksPerSecond);
        return MathF.Abs(ticks) < int.MaxValue ? (int)ticks : 0;
    }
}
