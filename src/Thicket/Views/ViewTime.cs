using Game.Match.Hosting;

namespace Thicket.Views;

/// <summary>Lets time pass for a view that waits for something, up to the first error: after that it may never come.</summary>
internal sealed class ViewTime
{
    public ViewTime(LogSink log) => log.Received += entry => HasFailed |= entry.Type >= LogType.Error;

    /// <summary>Something is wrong, and has been said.</summary>
    public bool HasFailed { get; private set; }

    /// <summary>Lets a frame pass.</summary>
    public static void Pass(double seconds)
    {
        var runtime = Runtime.Current;
        ((SkippingClock)runtime.Options.RealClock).Skip(seconds);
        runtime.Frame(seconds);
        if (runtime.Get<ViewTime>().HasFailed)
            throw new SettingException("There is nothing to show until this is mended.");
    }
}
