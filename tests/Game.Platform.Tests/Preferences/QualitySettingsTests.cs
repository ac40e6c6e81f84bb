using Engine.Rendering;
using Game.Platform.Preferences;
using Game.Testing;

namespace Game.Platform.Tests.Preferences;

public sealed class QualitySettingsTests : RuntimeTest
{
    private static readonly DeviceClassifierConfig Tables = new()
    {
        DeviceModelMapping = [new QualityIdMap { Id = "Toaster", Quality = 1 }],
        GraphicCardNameMapping = [new QualityIdMap { Id = "Card", Quality = 2 }],
        DeviceTierMapping = [new QualityIdMap { Id = "old", Quality = 0 }],
    };

    private enum Moment { Menu, Match }
    private enum Choice { Fast, Fine, Finest, Impossible }

    [Theory]
    [InlineData("Toaster", "Card", "old", 1)]
    [InlineData("toaster", "Card", "old", 2)]
    [InlineData("", "", "old", 0)]
    [InlineData("", "", "", null)]
    public void The_model_goes_before_the_card_and_the_tier(string model, string card, string tier, int? expected) =>
        Assert.Equal(expected, new DefaultDeviceClassifier().Classify(new DeviceSpecs("", tier, model, card), Tables));

    [Fact]
    public void A_change_applies_once_and_an_impossible_one_never()
    {
        var quality = new Quality();
        var applied = new List<string>();
        quality.OnApplyQuality += change => applied.Add($"{change.PreviousBaseQuality}>{change.NewBaseQuality}");
        quality.SetQuality(Choice.Fine, false);
        Assert.Contains("before calling InitializeContextAndQuality", Assert.Single(Logged).Text);

        quality.InitializeContextAndQuality(Moment.Menu, Choice.Fine, true);
        quality.SetQuality(Choice.Fine, false);
        quality.SetQuality(Choice.Fast, false);
        quality.SetQuality(Choice.Impossible, false);
        Assert.Equal([">Fine", "Fine>Fast"], applied);
        Assert.Equal((Choice.Fast, GraphicsQuality.Low), (quality.CurrentBaseQuality, Runtime.Get<RenderSystem>().Settings.Quality));
        Assert.Contains("(Impossible = 3) is out of range [0; 3)", Logged[^1].Text);
    }

    [Fact]
    public void An_unknown_device_keeps_the_players_choice()
    {
        var quality = new Quality { ForceDeviceReclassification = true };
        quality.InitializeContextAndQuality(Moment.Menu, Choice.Finest, true);
        Assert.Equal(Choice.Finest, quality.CurrentBaseQuality);

        quality.SetPersistedQuality(Choice.Finest);
        Assert.Equal((2, Choice.Finest), (Runtime.Current.Get<PreferenceStore>().GetInt("QualitySettings.Level"), quality.GetPersistedOrDeviceQuality()));
        quality.SetPersistedQuality(null);
        Assert.False(Runtime.Current.Get<PreferenceStore>().Has("QualitySettings.Level"));
    }

    private sealed class Quality : QualitySettings<Choice, Moment, Choice>
    {
        protected override DeviceClassifierConfig DeviceClassifierConfig => Tables;

        protected override Choice SelectRuntimeQuality(Choice baseQuality, Moment runtimeContext) => baseQuality;
    }
}
