using Engine.Ui;
using Game.Account.Chests;
using Game.Platform.Texts;

namespace Game.Metagame.Chests;

/// <summary>Tells players what a chest can hold.</summary>
public static class ChestTexts
{
    private const int Percent = 100;

    extension(ChestPopupInfo info)
    {
        public string CoinsRange => WriteRange(info.Coins);
        public string GemsRange => WriteRange(info.Gems);

        /// <summary>None when no item can be unique.</summary>
        public string? GetChanceOfAtleastOneUnique() =>
            info.ChanceOfAtLeastOneUnique is { } chance ? Localize("x_chance_of_at_least_one_unique", (int)(chance * Percent)) : null;
    }

    private static string WriteRange(ChestCurrencyAmount amount) => amount.Min == amount.Max ? Write(amount.Min) : $"{Write(amount.Min)}-{Write(amount.Max)}";

    private static string Write(int amount) => ValueTexts.Write(amount, null, Localization.Culture);
}
