using System.Security.Cryptography;

namespace Backend.Cluster;

/// <summary>Replay protection: numbers the calls between members, so that each is heard once, however often somebody repeats what he has overheard.</summary>
/// <remarks>The member that is called says where to begin, anew after each of its starts. So it needs no memory of earlier calls, and no clock.</remarks>
internal sealed class CallNumbers
{
    /// <summary>Calls overtake each other on their way; those that come later than so many others are made again.</summary>
    private const int Window = 64;

    /// <summary>So many calls in a row may get lost. Numbers of an earlier start are farther away.</summary>
    private const long LongestGap = 1 << 20;

    private readonly Lock _lock = new();
    private readonly Dictionary<string, long> _made = [];

    /// <summary>The highest number of each caller, and which of those below it were heard; the lowest bit is its own.</summary>
    private readonly Dictionary<string, (long Highest, ulong Heard)> _callers = [];

    /// <summary>Numbers the next call to a member.</summary>
    public long Take(string serverId)
    {
        lock (_lock)
            return _made[serverId] = _made.GetValueOrDefault(serverId) + 1;
    }

    /// <summary>Goes on from where a member wants it. Another call may have been told so before, and have gone farther.</summary>
    public void GoOn(string serverId, long next)
    {
        lock (_lock)
        {
            if (_made.GetValueOrDefault(serverId) - next is < 0 or > LongestGap)
                _made[serverId] = next - 1;
        }
    }

    /// <summary>False for a call that was heard before, or may have been; then the caller has to go on from the number given.</summary>
    public bool TryHear(string caller, long number, out long next)
    {
        lock (_lock)
        {
            if (!_callers.TryGetValue(caller, out var known))
                known = (BitConverter.ToInt64(RandomNumberGenerator.GetBytes(sizeof(long))) >>> 2, ulong.MaxValue);

            var (highest, heard) = known;
            var distance = number - highest;
            var isNew = distance switch
            {
                > 0 => distance <= LongestGap,
                > -Window => (heard & (1ul << (int)-distance)) == 0,
                _ => false,
            };
            if (isNew)
                (highest, heard) = distance > 0 ? (number, (distance < Window ? heard << (int)distance : 0) | 1) : (highest, heard | (1ul << (int)-distance));

            _callers[caller] = (highest, heard);
            next = highest + 1;
            return isNew;
        }
    }
}
