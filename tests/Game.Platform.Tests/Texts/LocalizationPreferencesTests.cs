using Game.Platform.Device;
using Game.Platform.Preferences;
using Game.Platform.Tests.Device;
using Game.Platform.Texts;
using Game.Testing;

namespace Game.Platform.Tests.Texts;

public sealed class LocalizationPreferencesTests : RuntimeTest
{
    [Theory]
    [InlineData("en", "US", "en")]
    [InlineData("zh", "SG", "zh-CN")]
    [InlineData("zh", "HK", "zh-CN")] // no traditional texts yet
    [InlineData("pt", "PT", "zh-CN")]
    [InlineData("ar", "EG", "zh-CN")]
    [InlineData("", "", "zh-CN")]
    public void A_new_player_reads_what_his_device_speaks_else_Chinese(string language, string region, string expected)
    {
        Runtime.Set<IDeviceInfoRetriever>(new FakeDevice(language, region));
        LocalizationManager.Initialize();
        Assert.Equal(expected, PlayerPreferences.Language);
    }

    [Fact]
    public void Languages_are_named_in_their_own_words()
    {
        Assert.Equal(("Español", "???", "English"), (LocalizationPreferences.GetLanguageName("es-419"), LocalizationPreferences.GetLanguageName("xx"), LocalizationPreferences.GetLanguageNameOrDefault("es-419")));
        Assert.Equal(13, LocalizationPreferences.AllLanguages.Count);
    }
}
