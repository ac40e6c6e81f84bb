/*
 * Checks the least and greatest number of cards per rarity in a batch of packs.
 */
using Game.Account.Collections;
using Protos;

namespace Game.Account.Tests.Collections;

public sealed class PackContentsTests
{
    [Fact]
    public void Packs_hold_what_is_sure_and_perhaps_one_of_several()
    {
        var pack = new GetPackDetailsAnswer
        {
            Guaranteed = new OpenPackGuarantees { Rarities = { new PackRarity { Amount = 2, Rarity = 1 } } },
            Pack = new DetailedPack { Slots = { new PackSlot { AvailableCards = { new Card { Index = 1, Rarity = 2 }, new Card { Index = 2, Rarity = 3 }, new Card { Index = 3, Rarity = 5 } }, RestrictedCards = { new Card { Index = 3, Rarity = 5 } } } } },
        };

        // Three packs give 2 × 3 = 6 sure cards of rarity 1 and up to 3 of rarities 2 and 3. The
        // restricted card adds nothing to rarity 5.
        Assert.Equal([(6, 6), (0, 3), (0, 3), (0, 0), (0, 0)], PackContents.Count([(pack, 3)]));
    }
}
