using Game.Match.Hosting;

namespace Thicket.Views;

/// <summary>Advances the time for views that wait, up to the first error, after which the awaited state may never come.</summary>
internal sealed class ViewTime
{
    public ViewTime(LogSink log) => log.Received += entry => HasFailed |= entry.Type >= LogType.Error;

    /// <summary>Whether an error has been logged.</summary>
    public bool HasFailed { get; private set; }

    /// <summary>Advances by a frame.</summary>
    public static void Pass(double seconds)
    {
        var runtime = Runtime.Current;
        ((SkippingClock)runtime.Options.RealClock).Skip(seconds);
        runtime.Frame(seconds);
        if (runtime.Get<ViewTime>().HasFailed)
            throw new SettingException("There is nothing to show until this is mended.");
    }
}
