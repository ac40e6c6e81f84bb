using Game.Account.Configuration;
using Game.Platform.Texts;
using Protos;

namespace Thicket.Content;

/// <summary>Finds what the shop could not name, and what nobody could pay for.</summary>
internal static class SaleCheck
{
    private static readonly string[] Currencies = ["soft", "hard", "seasonal", "sku"];

    /// <param name="animals">All that the game has.</param>
    public static IReadOnlyList<EditedCheck> Create(IReadOnlyCollection<string> animals)
    {
        var texts = Runtime.Current.Get<AssetDatabase>().Main.LoadAll<TextFile>(TextFile.Extension).SelectMany(static file => file.Lines.Keys).ToHashSet();
        return
        [
            EditedCheck.Of<Product>(product => CheckText(Product.KeyFieldNumber, product.Key)),
            EditedCheck.Of<DataOffer>(offer => CheckText(DataOffer.TitleKeyFieldNumber, offer.TitleKey).Concat(CheckText(DataOffer.SubtitleKeyFieldNumber, offer.SubtitleKey))),
            EditedCheck.Of<BuyInfo>(static price => Currencies.Contains(price.Type) ? [] : [EditedMistake.Unknown(BuyInfo.TypeFieldNumber, "currency", price.Type, Currencies)]),
            EditedCheck.Of<UpgradeManiaSpec>(mania => mania.CharDiscountsByLevel.Keys.Except(animals).Select(name => EditedMistake.Unknown(UpgradeManiaSpec.CharDiscountsByLevelFieldNumber, "animal", name, animals))),

            // Who buys for less than nothing is paid for it.
            EditedCheck.Of<CharDiscountsSpec>(static one => one.Discounts.Where(static share => share is not (>= 0 and <= 1)).Take(1).Select(static share => new EditedMistake(CharDiscountsSpec.DiscountsFieldNumber, FormattableString.Invariant($"a discount is a share from 0 to 1, and not {share}.")))),
        ];

        IEnumerable<EditedMistake> CheckText(int field, string key) => key.Length == 0 || texts.Contains(key) ? [] : [EditedMistake.Unknown(field, "text", key, texts)];
    }
}
