using Engine.Ui;
using Game.Account.Chests;
using Game.Platform.Texts;

namespace Game.Metagame.Chests;

/// <summary>Describes the possible contents of a chest to players.</summary>
public static class ChestTexts
{
    private const int Percent = 100;

    extension(ChestPopupInfo info)
    {
        public string CoinsRange => WriteRange(info.Coins);
        public string GemsRange => WriteRange(info.Gems);

        /// <summary>The text about unique items; null if there can be none.</summary>
        public string? GetChanceOfAtleastOneUnique() =>
            info.ChanceOfAtLeastOneUnique is { } chance ? Localize("x_chance_of_at_least_one_unique", (int)(chance * Percent)) : null;
    }

    /// <summary>Tells in which chests a player finds a new animal or item.</summary>
    /// <param name="league">The league of the animal or item. Lower chests hold it only if the player has everything else.</param>
    public static string DescribeSource(int league) => league > 1 ? Localize("at_league_x_chests", league) : Localize("in_chests");

    private static string WriteRange(ChestCurrencyAmount amount) => amount.Min == amount.Max ? Write(amount.Min) : $"{Write(amount.Min)}-{Write(amount.Max)}";

    private static string Write(int amount) => ValueTexts.Write(amount, null, Localization.Culture);
}
