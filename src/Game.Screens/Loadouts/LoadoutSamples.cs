/*
 * Fills a sample account on top of the character samples: the cat gets three places and a list of
 * items, two of which it wears, so one place stays free to try equipping.
 */
using Game.Account;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Screens.Characters;

namespace Game.Screens.Loadouts;

/// <summary>A player whose cat has some items, for sample views of screens.</summary>
public static class LoadoutSamples
{
    private static readonly (string Key, int Tokens)[] Found =
        [("lunch_box", 12), ("gummy_vitamins", 3), ("coffee_mug", 5), ("leaf_cape", 30), ("vampire_tooth", 2), ("trophy_belt", 1), ("bush_goggles", 9), ("binoculars", 0), ("snorkel", 4), ("doctors_coat", 1)];

    public static void Furnish(PlayerAccount account)
    {
        CharacterSamples.Furnish(account);
        CharacterRules.Find(account, "cat")!.LoadoutSize = 3;
        foreach (var (key, tokens) in Found)
        {
            ItemRules.Earn(account, key, "cat", tokens, 0);
            if (key != "snorkel")
                ItemRules.See(account, key);
        }

        // Runs after the items are earned. The empty key replaces nothing, as when
        // ItemsViewController fills a free place.
        foreach (var key in (string[])["coffee_mug", "leaf_cape"])
            LoadoutRules.Swap(account, "cat", "", key);

        account.Inventory.Touch();
    }
}
