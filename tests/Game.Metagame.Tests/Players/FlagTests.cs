using Game.Account.Players;
using Game.Metagame.Players;

namespace Game.Metagame.Tests.Players;

public sealed class FlagTests : RuntimeTest
{
    [Theory]
    [InlineData("en")]
    [InlineData("zh-CN")]
    public void Every_country_has_a_flag_and_a_name(string language)
    {
        TextsIn(language);
        var countries = Enum.GetValues<Continent>().SelectMany(FlagConfigObject.GetFlagsByContinent).ToArray();

        Assert.Equal(Countries.All.Count, countries.Length);
        Assert.All(countries, static country => Assert.True(country.Sprite.Exists() && !country.CountryName.StartsWith("country", StringComparison.Ordinal), country.CountryCode));
        Assert.True(FlagConfigObject.DefaultFlag.Sprite.Exists());
    }

    [Theory]
    [InlineData("es-MX", "MX")]
    [InlineData("zh-CN", "CN")]
    [InlineData("en", "GB")]
    [InlineData("zh-TW", "")]
    [InlineData("tlh", "")]
    public void Languages_have_flags(string language, string country) => Assert.Equal(country, FlagConfigObject.GetFlagDataByLanguage(language).CountryCode);

    [Fact]
    public void Taiwan_is_in_the_list_under_the_flag_of_no_country() =>
        Assert.Same(FlagConfigObject.DefaultFlag.Sprite, FlagConfigObject.GetFlagsByContinent(Continent.AsiaPacific).Single(static flag => flag.CountryCode == "TW").Sprite);

    [Fact]
    public void Countries_are_found_in_either_case_of_letters()
    {
        Assert.Equal("DE", FlagConfigObject.GetFlagDataByLocale("de").CountryCode);
        Assert.Same(FlagConfigObject.DefaultFlag, FlagConfigObject.GetFlagDataByLocale("Atlantis"));
    }
}
