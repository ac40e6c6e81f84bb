/*
 * Maps two-letter country codes to regions through one table that is built when the class is first
 * used and never changes afterwards. The list of choosable countries and the region lookup both
 * read this table, so a code added to a group appears in both.
 */
using System.Collections.Frozen;

namespace Game.Account.Players;

/// <summary>The regions into which countries are grouped.</summary>
public enum Continent
{
    /// <summary>
    /// As the zero value this is also the enum's default, so a failed lookup must give null to
    /// differ from Europe.
    /// </summary>
    Europe = 0,
    AfricaMiddleEastAndIndia = 1,
    LatinAmericaAndTheCaribbean = 2,
    AsiaPacific = 3,
    UnitedStatesCanadaAndPuertoRico = 4,
    /// <summary>
    /// A known code without a main region, such as "AQ"; an unlisted one such as "XX" gives null
    /// instead.
    /// </summary>
    Other = 5,
}

/// <summary>The countries that players can choose, by their two-letter codes.</summary>
public static class Countries
{
    /// <summary>
    /// Each group's string is split at single spaces into code and region pairs. A code listed
    /// twice, even in different groups, makes the initializer throw, so moving a country means
    /// removing it from its old group.
    /// </summary>
    private static readonly FrozenDictionary<string, Continent> Continents = new (Continent Continent, string Codes)[]
    {
        (Continent.Europe, "AD AL AT AX BA BE BG BY CH CY CZ DE DK EE ES FI FO FR GB GG GI GL GR HR HU IE IM IS IT JE LI LT LU LV MC MD ME MK MT NL NO PL PT RO RS SE SI SK SM TR UA VA XK"),
        (Continent.AfricaMiddleEastAndIndia, "AE AO BF BH BI BJ BW CD CF CG CI CM CV DJ DZ EG EH ER ET GA GH GM GN GQ GW IL IN IQ IR JO KE KM KW LB LR LS LY MA MG ML MR MU MW MZ NA NE NG OM PS QA RE RW SA SC SD SH SL SN SO SS ST SY SZ TD TG TN TZ UG YE YT ZA ZM ZW"),
        (Continent.LatinAmericaAndTheCaribbean, "AG AI AR AW BB BL BM BO BQ BR BS BZ CL CO CR CU CW DM DO EC FK GD GF GP GT GY HN HT JM KN KY LC MF MQ MS MX NI PA PE PY SR SV SX TC TT UY VC VE VG VI"),
        (Continent.AsiaPacific, "AF AM AS AU AZ BD BN BT CC CK CN CX FJ FM GE GU HK ID JP KG KH KI KP KR KZ LA LK MH MM MN MO MP MV MY NC NF NP NR NU NZ PF PG PH PK PN PW RU SB SG TH TJ TK TL TM TO TV TW UZ VN VU WF WS"),
        (Continent.UnitedStatesCanadaAndPuertoRico, "CA PR US"),
        (Continent.Other, "AQ BV GS HM IO PM TF UM"),
    }
    .SelectMany(static group => group.Codes.Split(' ').Select(code => (Code: code, group.Continent)))
    .ToFrozenDictionary(static country => country.Code, static country => country.Continent, StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Codes come in upper case, as in the table, but in no guaranteed order.
    /// </summary>
    public static IReadOnlyCollection<string> All => Continents.Keys;

    /// <summary>The region of a country; null for an unknown code. Case-insensitive.</summary>
    public static Continent? FindContinent(string code) => Continents.TryGetValue(code, out var continent) ? continent : null;
}
