using Engine.Rendering;

namespace Engine.Tests.Frames;

public sealed class FramePacerTests
{
    /// <summary>Hundreds of idle servers share a machine: none may look at the clock again and again until its next frame.</summary>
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

    /// <summary>Some drivers never wait for the display, and a card would draw hundreds of pictures that nobody sees.</summary>
    [Fact]
    public void Without_a_cap_frames_come_hardly_faster_than_the_display_shows_them()
    {
        using var runtime = new Runtime(new RuntimeOptions { Headless = false, RealClock = new CountingClock() });
        runtime.Get<Screen>().RefreshRate = 100;
        var pacer = new FramePacer(runtime);
        pacer.WaitForNext();
        Assert.InRange(pacer.WaitForNext(), 0.009, 0.01);
    }

    /// <summary>Moves by a microsecond whenever somebody looks at it.</summary>
    private sealed class CountingClock : IRealClock
    {
        public int Reads { get; set; }
        public double Seconds => ++Reads * 1e-6;
        public DateTime UtcNow => DateTime.UnixEpoch;
    }
}
