using Protos;

namespace Game.Metagame.Events;

/// <summary>Hears what players reach in live events.</summary>
public interface IEventAnalytics
{
    /// <param name="liveEvent">With the points.</param>
    void RankedEventsPointsGained(Event liveEvent, int pointsGained)
    {
    }
}
