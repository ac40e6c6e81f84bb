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

    private static string WriteRange(ChestCurrencyAmount amount) => amount.Min == amount.Max ? Write(amount.Min) : $"{Write(amount.Min)}-{Write(amount.Max)}";

    private static string Write(int amount) => ValueTexts.Write(amount, null, Localization.Culture);
}
