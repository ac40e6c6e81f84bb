/*
 * Holds a fixed list of country codes, built once, for checking whether a country belongs to the
 * group.
 */
using System.Collections.Immutable;

namespace Game.Account.Players;

/// <summary>Groups countries by their two-letter codes.</summary>
public static class CountryFilters
{
    /// <summary>
    /// Codes are upper case and a plain Contains is case-sensitive, so "br" is not found although
    /// "BR" is.
    /// </summary>
    public static ImmutableArray<string> ISO3166SouthernCountries { get; } =
    [
        "AO", "BW", "BI", "SZ", "LS", "MW", "MZ", "NA", "RW", "ZA", "TZ", "ZM", "ZW", "CD", "GA", "CG", "GQ", "KE", "SO", "UG", "TL", "ID",
        "AU", "AR", "BO", "CL", "PY", "PE", "UY", "BR", "EC", "CO", "IO", "KM", "TF", "HM", "MG", "MU", "RE", "SC", "MV", "BV", "FK", "SH",
        "GS", "ST", "AS", "CK", "FJ", "PF", "NR", "NC", "NZ", "NU", "NF", "PG", "PN", "WS", "SB", "TK", "TO", "TV", "VU", "WF", "KI",
    ];
}
