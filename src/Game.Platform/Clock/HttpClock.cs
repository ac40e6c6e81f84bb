/*
 * Keeps the last answer of a web service together with the reading of the real clock at its
 * arrival, from which GetServerTime computes the present time. Sync has to be called first, and
 * IsReady stays false until a valid answer arrives.
 */
using System.Globalization;

namespace Game.Platform.Clock;

/// <summary>Requests the time from a web service, which answers with Unix seconds.</summary>
public sealed class HttpClock(string address) : ISafeDateTimeClock
{
    private const int PatienceSeconds = 10;

    private readonly IRealClock _clock = Runtime.Current.Options.RealClock;
    private ServerTime? _answer;

    public bool IsReady() => _answer != null;

    public DateTime GetServerTime() => _answer?.At(_clock) ?? throw new InvalidOperationException("The time service has not answered.");

    public void Sync()
    {
        // With an empty address no request follows, so the clock stays not ready.
        _answer = null;
        if (address.Length > 0)
            WebRequest.Get(address, PatienceSeconds).Then(Read).Send();
    }

    private void Read(WebRequest request)
    {
        if (request.Result != WebResult.Success)
            Warn(request.Error);
        else if (long.TryParse(request.Text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var seconds) && IsDate(seconds))
            _answer = new ServerTime(DateTimeExtensions.FromEpoch(seconds), _clock.Seconds);
        else
            Warn($"failed to parse text to date {request.Text}");
    }

    /// <summary>
    /// Checked before FromEpoch, because AddSeconds throws beyond the year 9999. Zero and negative
    /// numbers are refused, too.
    /// </summary>
    private static bool IsDate(long seconds) => seconds > 0 && seconds <= DateTime.MaxValue.ToEpoch();

    private static void Warn(string? reason) => Log.Warning($"Core: error while getting remote clock: {reason}");
}
