/*
 * Checks how QualityManager chooses a graphics quality from the saved level, the player's choice,
 * the measured speed and remote tables. Setup decides on a quality and hands it to the render
 * settings, where the tests read it. The player's choice is expected to win over both the
 * measurement and the tables. Most tests work in their own runtime; the one about a missing driver
 * starts two further ones over the same folder.
 */
using Engine.Rendering;
using Game.Platform.Device;
using Game.Platform.Preferences;
using Game.Platform.RemoteSettings;
using Game.Testing;

namespace Game.Platform.Tests.Preferences;

public sealed class QualityManagerTests : RuntimeTest
{
    [Fact]
    public void A_level_reaches_the_engine_and_its_ends_hold()
    {
        var rendering = Runtime.Get<RenderSystem>();
        var quality = Runtime.Get<AssetDatabase>().Load<QualityManager>()!;
        var changes = 0;
        quality.OnQualityChanged += () => changes++;
        quality.Setup();
        quality.ApplyQualityLevel((int)QualityLevel.Low, save: false);
        Assert.Equal((GraphicsQuality.Low, 100), (rendering.Settings.Quality, rendering.Settings.MaximumShaderDetail));
        // The level is already the lowest, so the call changes nothing and answers false.
        Assert.False(quality.DecreaseQuality(save: false));
        Assert.True(quality.IncreaseQuality(save: true));
        Assert.Equal(["QUALITY_MEDIUM"], rendering.Globals.Keywords);
        Assert.Equal((int)QualityLevel.Medium, quality.FindSavedQualityLevel());
        Assert.True(quality.IncreaseQuality(save: false));
        Assert.False(quality.IncreaseQuality(save: false));
        Assert.Equal(GraphicsQuality.High, rendering.Settings.Quality);
        // Matches one event for each of the six calls that set or step the level, the two refused
        // ones included.
        Assert.Equal(6, changes);
    }

    [Fact]
    public void A_slow_machine_draws_worse_until_its_player_chooses()
    {
        var settings = Runtime.Get<RenderSystem>().Settings;
        // Set before the first Setup, so this becomes the original quality that the end of the
        // test returns to.
        settings.Quality = GraphicsQuality.Medium;
        var quality = Runtime.Get<AssetDatabase>().Load<QualityManager>()!;
        quality.Setup();
        // Without a choice, the measured best pulls Medium down to Low. After a choice it has no
        // effect: High stays despite Low, and Low is not raised by High.
        settings.BestInTime = GraphicsQuality.Low;
        Assert.Equal(GraphicsQuality.Low, settings.Quality);
        quality.Choose(QualityLevel.High);
        quality.Setup();
        Assert.Equal(GraphicsQuality.High, settings.Quality);
        quality.Choose(QualityLevel.Low);
        settings.BestInTime = GraphicsQuality.High;
        Assert.Equal(GraphicsQuality.Low, settings.Quality);

        // After the preferences are deleted, the next player begins with the original quality.
        Runtime.Get<PreferenceStore>().DeleteAll(static _ => true);
        quality.Setup();
        Assert.Equal(GraphicsQuality.Medium, settings.Quality);
    }

    /// <summary>Without a graphics driver, as in a remote session, the game starts with a lower quality.</summary>
    [Fact]
    public void A_start_without_a_graphics_driver_does_not_lower_the_quality_of_later_ones()
    {
        Assert.Equal(GraphicsQuality.Medium, Start(GraphicsQuality.Medium));
        // If the first start had saved its Medium, this one would find it in the shared folder and
        // not stay at High.
        Assert.Equal(GraphicsQuality.High, Start(GraphicsQuality.High));

        GraphicsQuality Start(GraphicsQuality initial)
        {
            using var runtime = new Runtime(new RuntimeOptions { Headless = true, PersistentFolder = Runtime.Options.PersistentFolder });
            using var scope = runtime.Enter();
            var settings = runtime.Get<RenderSystem>().Settings;
            settings.Quality = initial;
            runtime.Get<AssetDatabase>().Load<QualityManager>()!.Setup();
            return settings.Quality;
        }
    }

    [Fact]
    public void The_players_choice_holds_where_the_makers_judge_devices_anew()
    {
        var quality = Runtime.Get<AssetDatabase>().Load<QualityManager>()!;
        quality.Setup();
        // Three dollar signs make three braces the mark for an inserted value, so the JSON's own
        // braces stay text. The table assigns quality 0 to this very device and tells the game to
        // ignore saved levels.
        var tables = $$$"""{"VrelQualitySettings":{"IgnorePersistedQuality":true,"DeviceModelMapping":[{"Id":"{{{DeviceInfo.Model}}}","Quality":0}]}}""";
        // Answers at once, so the tables are in force before the player chooses.
        RemoteConfig.Initialize((_, _, _, _, answer, _) => answer(true, tables));
        quality.Choose(QualityLevel.High);
        Assert.Equal(GraphicsQuality.High, Runtime.Get<RenderSystem>().Settings.Quality);
    }
}
