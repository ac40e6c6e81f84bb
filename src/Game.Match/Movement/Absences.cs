using System.Runtime.InteropServices;
using Engine.Network;

namespace Game.Match.Movement;

/// <summary>Who has lost sight of a character, and who has just found it again.</summary>
internal sealed class Absences
{
    /// <summary>For so long somebody is told of who has just hidden; then he no longer is.</summary>
    private const int TicksOfGrace = 3;

    /// <summary>How often it is told where somebody was before he came into sight, in case an update gets lost.</summary>
    private const int TicksRepeated = 3;

    /// <summary>When each observer lost sight, and when he regained it; 0 while he has not.</summary>
    private readonly Dictionary<NetworkConnection, (int Begin, int End)> _ofObservers = [];

    public enum Sight
    {
        Seen,

        /// <summary>He must hear where the character came from.</summary>
        FoundAgain,

        Lost,
    }

    /// <param name="observer">Who looks.</param>
    /// <param name="isKnown">He may know where the character is.</param>
    /// <param name="tick">Now.</param>
    public Sight Look(NetworkConnection observer, bool isKnown, int tick)
    {
        if (isKnown && _ofObservers.Count == 0)
            return Sight.Seen;

        ref var absence = ref CollectionsMarshal.GetValueRefOrAddDefault(_ofObservers, observer, out var isAbsent);
        if (!isKnown)
        {
            if (!isAbsent || absence.End > 0)
                absence = (tick, 0);

            return tick - absence.Begin < TicksOfGrace ? Sight.Seen : Sight.Lost;
        }

        if (isAbsent && absence.End == 0 && tick - absence.Begin >= TicksOfGrace)
            absence.End = tick;

        if (isAbsent && absence.End > 0 && tick - absence.End < TicksRepeated)
            return Sight.FoundAgain;

        _ofObservers.Remove(observer);
        return Sight.Seen;
    }

    public void Forget(NetworkConnection observer) => _ofObservers.Remove(observer);
}
