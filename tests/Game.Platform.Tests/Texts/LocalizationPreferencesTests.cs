using Engine.Rendering;
using Engine.Ui;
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
    [InlineData("zh", "HK", "zh-CN")] // there are no texts in traditional Chinese yet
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

    [Fact]
    public void A_language_whose_letters_no_font_has_is_named_in_English()
    {
        Runtime.Set<IGlyphs>(new EuropeanGlyphs());
        Assert.Equal(("Türkçe", "Korean"), (LocalizationPreferences.GetLanguageName("tr"), LocalizationPreferences.GetLanguageName("ko")));
    }

    private sealed class EuropeanGlyphs : IGlyphs
    {
        public float Ascent => 1;
        public float Descent => 0;
        public Texture? Atlas => null;
        public int AtlasGeneration => 0;
        public bool CanWrite(ReadOnlySpan<char> text) => !text.ContainsAnyExceptInRange('\0', '\u0300');
        public void Shape(ReadOnlySpan<char> text, List<ShapedGlyph> glyphs) => glyphs.Clear();

        public bool TryGetImage(int glyph, out GlyphImage image)
        {
            image = default;
            return false;
        }
    }
}
