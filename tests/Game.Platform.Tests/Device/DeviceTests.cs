/*
 * Tests what the game knows about its build, its player and its device's region, and how long that
 * knowledge lasts. Values are changed through the Runtime of the base class, by replacing the
 * device information, pausing, quitting or starting a second Runtime, and are then read again
 * through the static classes.
 */
using Game.Platform.Device;
using Game.Platform.Reporting;
using Game.Platform.Tests.RemoteSettings;
using Game.Testing;

namespace Game.Platform.Tests.Device;

public sealed class DeviceTests : RuntimeTest
{
    [Fact]
    public void A_build_describes_itself_line_by_line()
    {
        // Values are trimmed, so 77 comes out bare. A line without a colon, an unknown key and a
        // key followed by a space are passed over, which leaves AppVersion and BuildDate empty.
        var data = BuildInfoData.Load("[BuildInfo]\r\nBuildNumber:  77 \nAppVersion 9\nIsRetail: true\n\nOther: x\nBuildDate : never\n");
        Assert.Equal(("77", "", true, ""), (data.BuildNumber, data.AppVersion, data.IsRetail, data.BuildDate));
        Assert.Equal(data, BuildInfoData.Load(data.ToString()));
        Assert.Equal("Not a BuildInfo", Assert.Throws<FormatException>(static () => BuildInfoData.Load("[BuildInfo] \n")).Message);
        Assert.Throws<FormatException>(static () => BuildInfoData.Load("[BuildInfo]\nIsRetail: maybe"));
    }

    [Fact]
    public void The_first_run_of_a_build_is_known_until_the_next_run()
    {
        var analytics = new RecordedAnalytics();
        Runtime.Get<GameAnalytics>().AddLogger(analytics);
        Assert.True(BuildInfo.HasBuildNumberChanged);
        Assert.Equal("AppUpdate ", Assert.Single(analytics.Events));
        Runtime.Current.Get<PreferenceStore>().Save();
        Runtime.SetPaused(true);
        // The second runtime is made from the same options after a save, so it finds the build
        // number of the first. The same recorder listens in both, and a repeated event would show
        // in the final count.
        using var next = new Runtime(Runtime.Options);
        using (next.Enter())
        {
            Runtime.Current.Get<GameAnalytics>().AddLogger(analytics);
            Assert.False(BuildInfo.HasBuildNumberChanged);
        }

        Assert.Single(analytics.Events);
    }

    [Fact]
    public void The_players_id_is_told_once_and_never_lost()
    {
        var changes = 0;
        Game.Platform.Device.PlayerProfile.PlayerIdChanged += () => changes++;
        Game.Platform.Device.PlayerProfile.PlayerId = "p1";
        Game.Platform.Device.PlayerProfile.PlayerId = "p1";
        Game.Platform.Device.PlayerProfile.PlayerId = "";
        // Neither the repeated id nor the empty one raises the event, and the empty one does not
        // overwrite the stored value.
        Assert.Equal((1, "p1", "p1"), (changes, Game.Platform.Device.PlayerProfile.PlayerId, Runtime.Current.Get<PreferenceStore>().GetString("Vrel.Core.PlayerProfile.PlayerId")));
    }

    [Fact]
    public void A_move_shows_when_the_program_comes_back()
    {
        Runtime.Set<IDeviceInfoRetriever>(new FakeDevice("zh", "CN"));
        Assert.Equal(("zh", "CN"), (Region.Locale, Region.Id));
        Frames(1);
        Runtime.Set<IDeviceInfoRetriever>(new FakeDevice("en", "NZ"));
        // A changed device is not noticed at once; the region is read again when the pause state
        // changes.
        Assert.Equal("CN", Region.Id);
        Runtime.SetPaused(true);
        Assert.Equal(("en", "NZ"), (Region.Locale, Region.Id));

        // Events that are reported while the game ends still contain the region.
        var region = Region.Instance!;
        Runtime.Quit();
        region.SceneObject.DestroyNow();
        Assert.Equal("NZ", Region.Id);
    }
}
