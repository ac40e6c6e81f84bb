using System.Collections.Frozen;
using Engine.Ui;
using Game.Account.Players;

namespace Game.Metagame.Players;

/// <summary>The flags of countries and languages.</summary>
public static class FlagConfigObject
{
    /// <summary>Shown where a country or language has none.</summary>
    public static FlagData DefaultFlag { get; } = new("");

    /// <summary>Languages that no region says more of, or whose region is not to fly a flag.</summary>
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

    /// <param name="locale">The two letters of a country, in either case.</param>
    public static FlagData GetFlagDataByLocale(string locale) => Countries.FindContinent(locale) != null ? new FlagData(locale.ToUpperInvariant()) : DefaultFlag;

    /// <param name="language">A language, as "en" or "es-MX".</param>
    public static FlagData GetFlagDataByLanguage(string language) =>
        GetFlagDataByLocale(LangFlags.GetValueOrDefault(language) ?? (language.Split('-') is [_, .., { Length: 2 } region] ? region : ""));

    /// <summary>The countries of a continent by their names.</summary>
    public static IReadOnlyList<FlagData> GetFlagsByContinent(Continent continent) =>
        [.. Countries.All.Where(code => Countries.FindContinent(code) == continent).Select(static code => new FlagData(code)).OrderBy(static flag => flag.CountryName, StringComparer.Ordinal)];
}

/// <summary>A country as players see it.</summary>
/// <param name="CountryCode">Two capital letters; empty for no country in particular.</param>
public sealed partial record FlagData(string CountryCode)
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    public string CountryName => CountryCode.Length > 0 ? Localize($"country_name_{CountryCode.ToLowerInvariant()}") : "";

    public Continent FlagContinent => Countries.FindContinent(CountryCode) ?? Continent.Other;

    /// <summary>No shop in mainland China takes a game that shows a flag of Taiwan.</summary>
    public Sprite? Sprite => Assets.Load<Sprite>(CountryCode is not ("" or "TW") ? $"flag_{CountryCode.ToLowerInvariant()}" : "flag_unknown");
}
