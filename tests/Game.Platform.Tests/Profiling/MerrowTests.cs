using System.Text;
using Game.Platform.Profiling;
using Game.Testing;

namespace Game.Platform.Tests.Profiling;

public sealed class MerrowTests : RuntimeTest
{
    private Merrow Merrow => Runtime.Get<Merrow>();

    private string File => Path.Combine(Runtime.Options.PersistentFolder, "merrow_readings.bin");

    [Fact]
    public void A_marker_sums_up_the_frames_of_its_time()
    {
        Runtime.Time.FrameCap = 50;
        Configure(warmUpFrames: 4, "FrameRateLogger", "FrameTimeLogger");
        Merrow.StartMarker("Main Menu_View");
        Frames(2, 0.5);
        Frames(1, 0.02);
        Frames(1, 0.01);
        Frames(2, 0.04);
        Merrow.StopMarker("Main Menu_View");
        Frames(1, 0.5);
        Assert.Equal(
            """
            MainMenuView_FrameRateLogger_Min=25
            MainMenuView_FrameRateLogger_Max=100
            MainMenuView_FrameRateLogger_Med=25.5
            MainMenuView_FrameRateLogger_Stb=0.5
            MainMenuView_FrameRateLogger_Mae=12.5
            MainMenuView_FrameRateLogger_Vrb=8.333333
            MainMenuView_FrameTimeLogger_Min=10
            MainMenuView_FrameTimeLogger_Max=40
            MainMenuView_FrameTimeLogger_Med=20.5
            MainMenuView_FrameTimeLogger_Mae=10
            MainMenuView_FrameTimeLogger_Vrb=6.6666665
            MainMenuView_FrameTimeLogger_Stb=0.25
            """,
            string.Join('\n', Merrow.GetOstrelFormattedData().Select(static pair => $"{pair.Key}={pair.Value}")));
    }

    [Fact]
    public void Settings_from_outside_cannot_harm_the_game()
    {
        Merrow.Configure([null!, new() { Logger = "FrameTimeLogger", HistogramPrecision = int.MinValue }, new() { Logger = "FrameRateLogger", HistogramPrecision = int.MaxValue }, new() { Logger = "Soothsayer" }, new() { Logger = "FrameTimeLogger" }], int.MinValue, 1);
        Assert.Equal("The profiler has no logger \"Soothsayer\".", Assert.Single(Logged).Text);
        Merrow.StartMarker("a b");
        Merrow.StartMarker("ab");
        Frames(1, 0);
        Frames(1, 0.02);
        var data = Merrow.GetOstrelFormattedData();
        Assert.Equal((12, "20"), (data.Count, data["ab_FrameTimeLogger_Max"]));

        Merrow.ClearData();
        Frames(1, 0.02);
        Assert.Empty(Merrow.GetOstrelFormattedData());
    }

    [Fact]
    public void Readings_are_written_as_they_are_taken()
    {
        Configure(warmUpFrames: 0, "FrameTimeLogger");
        Merrow.StartMarker("Fuchsbäu");
        var tools = Runtime.Get<MerrowDevelopmentTools>();
        tools.RecordReadings = true;
        Frames(2, 0.25);
        tools.RecordReadings = false;
        byte[] reading = [0, .. BitConverter.GetBytes(250f)];
        Assert.Equal([1, 0, 0, 0, 15, .. "FrameTimeLogger"u8, 1, 8, .. "Fuchsb?u"u8, .. reading, .. reading], System.IO.File.ReadAllBytes(File));
    }

    [Theory]
    [InlineData("file")]
    [InlineData("folder")]
    [InlineData("full disk")]
    public void A_disk_that_takes_nothing_is_told_of_once(string inTheWay)
    {
        Configure(warmUpFrames: 0, "FrameTimeLogger");
        if (inTheWay == "file")
            System.IO.File.WriteAllText(Runtime.Options.PersistentFolder, "");
        else
            Directory.CreateDirectory(inTheWay == "folder" ? File : Runtime.Options.PersistentFolder);

        if (inTheWay == "full disk")
            System.IO.File.CreateSymbolicLink(File, "/dev/full");

        var tools = Runtime.Get<MerrowDevelopmentTools>();
        tools.RecordReadings = true;
        Frames(2000);
        tools.RecordReadings = false;
        Assert.Single(Logged, static entry => entry.Type == LogType.Warning);
        Assert.DoesNotContain(Logged, static entry => entry.Type > LogType.Warning);
        if (inTheWay == "file")
            System.IO.File.Delete(Runtime.Options.PersistentFolder);
    }

    private void Configure(int warmUpFrames, params string[] loggers) => Merrow.Configure(loggers.Select(static name => new LoggerData { Logger = name }), warmUpFrames, minimumSamples: 1);
}
