using Engine.Rendering;

namespace Engine.Tests.Frames;

public sealed class FramePacerTests
{
    /// <summary>Hundreds of idle servers share a machine, so none may wait for its next frame in a busy loop.</summary>
    [Fact]
    public void A_program_without_a_window_sleeps_between_its_frames()
    {
        var clock = new CountingClock();
        using var runtime = new Runtime(new RuntimeOptions { Headless = true, RealClock = clock });
        runtime.Time.FrameCap = 60;
        var pacer = new FramePacer(runtime);
        clock.Reads = 0;
        pacer.WaitForNext();
        pacer.WaitForNext();
        Assert.InRange(clock.Reads, 1, 20);
    }

    /// <summary>Some graphics drivers never wait for the display, and the card would draw hundreds of frames that are never shown.</summary>
    [Fact]
    public void Without_a_cap_frames_come_hardly_faster_than_the_display_shows_them()
    {
        using var runtime = new Runtime(new RuntimeOptions { Headless = false, RealClock = new CountingClock() });
        runtime.Get<Screen>().RefreshRate = 100;
        var pacer = new FramePacer(runtime);
        pacer.WaitForNext();
        Assert.InRange(pacer.WaitForNext(), 0.009, 0.01);
    }

    /// <summary>A clock that advances by a microsecond each time it is read.</summary>
    private sealed class CountingClock : IRealClock
    {
        public int Reads { get; set; }
        public double Seconds => ++Reads * 1e-6;
        public DateTime UtcNow => DateTime.UnixEpoch;
    }
}
