using Backend.Shop;
using Backend.Web;
using Game.Account.Configuration;
using Game.Platform.Texts;
using Protos;

namespace Thicket.Content;

/// <summary>Finds unknown texts, currencies, animals and A/B tests in products, prices and offers.</summary>
internal static class SaleCheck
{
    private static readonly string[] Currencies = ["soft", "hard", "seasonal", "sku"];

    public static IReadOnlyList<EditedCheck> Create(KnownNames names)
    {
        var texts = Runtime.Current.Get<AssetDatabase>().Main.LoadAll<TextFile>(TextFile.Extension).SelectMany(static file => file.Lines.Keys).ToHashSet();
        return
        [
            EditedCheck.Of<Product>(product => CheckText(Product.KeyFieldNumber, product.Key)),
            EditedCheck.Of<DataOffer>(offer => CheckText(DataOffer.TitleKeyFieldNumber, offer.TitleKey).Concat(CheckText(DataOffer.SubtitleKeyFieldNumber, offer.SubtitleKey))),
            EditedCheck.Of<BuyInfo>(static price => Currencies.Contains(price.Type) ? [] : [EditedMistake.Unknown(BuyInfo.TypeFieldNumber, "currency", price.Type, Currencies)]),
            EditedCheck.Of<UpgradeManiaSpec>(mania => mania.CharDiscountsByLevel.Keys.Except(names.Animals).Select(name => EditedMistake.Unknown(UpgradeManiaSpec.CharDiscountsByLevelFieldNumber, "animal", name, names.Animals) with { Entry = name })),
            EditedCheck.Of<PlannedBundle>(bundle => bundle.AbTest.Length == 0 || names.Tests.Contains(bundle.AbTest) ? [] : [EditedMistake.Unknown(PlannedBundle.AbTestFieldNumber, "A/B test", bundle.AbTest, names.Tests)]),
        ];

        IEnumerable<EditedMistake> CheckText(int field, string key) => key.Length == 0 || texts.Contains(key) ? [] : [EditedMistake.Unknown(field, "text", key, texts)];
    }
}
