using Protos;

namespace Game.Account.Collections;

/// <summary>Counts the cards of each rarity that packs can hold.</summary>
public static class PackContents
{
    /// <summary>The highest rarity, in stars.</summary>
    public const int HighestRarity = 5;

    /// <param name="packs">The packs with their amounts.</param>
    /// <returns>The minimum and maximum for each rarity, lowest rarity first.</returns>
    public static (int Min, int Max)[] Count(IEnumerable<(GetPackDetailsAnswer Pack, int Amount)> packs)
    {
        var counts = new (int Min, int Max)[HighestRarity];
        foreach (var (pack, amount) in packs)
        {
            foreach (var sure in pack.Guaranteed?.Rarities ?? [])
                Add(sure.Rarity, sure.Amount * amount, isSure: true);

            foreach (var card in pack.Guaranteed?.Cards ?? [])
                Add((int)card.Rarity, amount, isSure: true);

            foreach (var slot in pack.Pack.Slots)
            {
                // A slot with only one possible card is already listed among the guaranteed cards.
                Card[] cards = [.. slot.AvailableCards.Except(slot.RestrictedCards)];
                IEnumerable<int> rarities = cards.Length > 1 ? cards.Select(static card => (int)card.Rarity).Distinct() : cards.Length == 0 && slot.Odds.Count > 1 ? slot.Odds.Select(static odd => odd.Rarity) : [];
                foreach (var rarity in rarities)
                    Add(rarity, amount, isSure: false);
            }
        }

        return counts;

        void Add(int rarity, int amount, bool isSure)
        {
            if (rarity is > 0 and <= HighestRarity)
                counts[rarity - 1] = (counts[rarity - 1].Min + (isSure ? amount : 0), counts[rarity - 1].Max + amount);
        }
    }
}
