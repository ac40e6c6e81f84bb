using System.Collections.Frozen;
using Engine.Ui;
using Game.Account.Players;

namespace Game.Metagame.Players;

/// <summary>The flags of countries and languages.</summary>
public static class FlagConfigObject
{
    /// <summary>The flag for countries and languages without a flag of their own.</summary>
    public static FlagData DefaultFlag { get; } = new("");

    /// <summary>The flags of languages without a region, and of languages whose region's flag must not be shown.</summary>
    private static readonly FrozenDictionary<string, string> LangFlags = new Dictionary<string, string>
    {
        ["en"] = "GB",
        ["de"] = "DE",
        ["es"] = "ES",
        ["fr"] = "FR",
        ["it"] = "IT",
        ["ja"] = "JP",
        ["ko"] = "KR",
        ["pt"] = "PT",
        ["ro"] = "RO",
        ["ru"] = "RU",
        ["tr"] = "TR",
        ["zh"] = "CN",
        ["zh-TW"] = "",
    }.ToFrozenDictionary();

    /// <param name="locale">A country code of two letters, in upper or lower case.</param>
    public static FlagData GetFlagDataByLocale(string locale) => Countries.FindContinent(locale) != null ? new FlagData(locale.ToUpperInvariant()) : DefaultFlag;

    /// <param name="language">A language code, such as "en" or "es-MX".</param>
    public static FlagData GetFlagDataByLanguage(string language) =>
        GetFlagDataByLocale(LangFlags.GetValueOrDefault(language) ?? (language.Split('-') is [_, .., { Length: 2 } region] ? region : ""));

    /// <summary>The countries of a continent, sorted by name.</summary>
    public static IReadOnlyList<FlagData> GetFlagsByContinent(Continent continent) =>
        [.. Countries.All.Where(code => Countries.FindContinent(code) == continent).Select(static code => new FlagData(code)).OrderBy(static flag => flag.CountryName, StringComparer.Ordinal)];
}

/// <summary>A country's flag and name.</summary>
/// <param name="CountryCode">Two capital letters; empty for no particular country.</param>
public sealed partial record FlagData(string CountryCode)
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    public string CountryName => CountryCode.Length > 0 ? Localize($"country_name_{CountryCode.ToLowerInvariant()}") : "";

    public Continent FlagContinent => Countries.FindContinent(CountryCode) ?? Continent.Other;

    /// <summary>The picture of the flag. Taiwan's flag is never shown, as app stores in mainland China reject games that show it.</summary>
    public Sprite? Sprite => Assets.Load<Sprite>(CountryCode is not ("" or "TW") ? $"flag_{CountryCode.ToLowerInvariant()}" : "flag_unknown");
}
