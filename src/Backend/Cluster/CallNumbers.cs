using System.Security.Cryptography;

namespace Backend.Cluster;

/// <summary>Replay protection: numbers the calls between members, so that a recorded call that is sent again is refused.</summary>
/// <remarks>The called member picks the first number, at random after each
/// start. So it needs neither a memory of earlier calls nor a clock.</remarks>
internal sealed class CallNumbers
{
    /// <summary>The number of calls by which a call may arrive out of order. A later call is refused, and the caller retries it.</summary>
    private const int Window = 64;

    /// <summary>The largest jump between two numbers, for calls that got lost. Numbers from before a restart are farther away.</summary>
    private const long LongestGap = 1 << 20;

    private readonly Lock _lock = new();
    private readonly Dictionary<string, long> _made = [];

    /// <summary>For each caller the highest number received, and a bit mask of the
    /// numbers received below it. The lowest bit stands for the highest number.</summary>
    private readonly Dictionary<string, (long Highest, ulong Heard)> _callers = [];

    /// <summary>Returns the number for the next call to a member.</summary>
    public long Take(string serverId)
    {
        lock (_lock)
            return _made[serverId] = _made.GetValueOrDefault(serverId) + 1;
    }

    /// <summary>Continues from the number that a member asks for, unless a parallel call has already done so and taken further numbers.</summary>
    public void GoOn(string serverId, long next)
    {
        lock (_lock)
        {
            if (_made.GetValueOrDefault(serverId) - next is < 0 or > LongestGap)
                _made[serverId] = next - 1;
        }
    }

    /// <summary>False for a call that was received before, or may have been; the
    /// caller then retries with the number in <paramref name="next"/>.</summary>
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
