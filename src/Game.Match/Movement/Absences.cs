using System.Runtime.InteropServices;
using Engine.Network;

namespace Game.Match.Movement;

/// <summary>Stores which clients have lost sight of a character, and which have just regained it.</summary>
internal sealed class Absences
{
    /// <summary>Ticks for which a client still receives a character that has just hidden.</summary>
    private const int TicksOfGrace = 3;

    /// <summary>Ticks for which a client receives the recent positions of a character that came into sight, in case an update is lost.</summary>
    private const int TicksRepeated = 3;

    /// <summary>For each client, the ticks at which it lost and regained sight; the second is 0 while it has not.</summary>
    private readonly Dictionary<NetworkConnection, (int Begin, int End)> _ofObservers = [];

    public enum Sight
    {
        Seen,

        /// <summary>The client also needs the recent positions, to show where the character came from.</summary>
        FoundAgain,

        Lost,
    }

    /// <param name="observer">The client's connection.</param>
    /// <param name="isKnown">Whether the client may know the character's position.</param>
    /// <param name="tick">The present tick.</param>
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
