/*
 * Shows items, stickers, a character with its loadout, and a reward. The items come from the item
 * cache for "cat", whose tokens and loadout Sample prepares, while the "lion" data is built here
 * and does not touch the account. Lift shows a clicked item in the selected cell.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Match.Animals;
using Game.Metagame;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Thicket.Views;

/// <summary>Items in every state, and the animals that wear them.</summary>
[Screen]
internal sealed partial class SampleItemsController : MenuController<SampleItemsView>
{
    /// <summary>
    /// The lion wears all three; Sample puts only the first two on the cat.
    /// </summary>
    private static readonly string[] Worn = ["coffee_mug", "leaf_cape", "vampire_tooth"];

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    [Bind] public IReadOnlyList<MetagameItem> Items => [.. Caches.ItemCache.GetCharItems("cat").Take(4)];

    [Bind] public IReadOnlyList<string> Stickers { get; } = ["cat_skin0_type0", "cat_skin0_type1", "team_ok", ""];

    [Bind] public DataCharacter Character { get; } = new() { Id = "lion", Level = 11, Trophies = 812, LoadoutSize = 3, PrestigeTitle = PrestigeTitle.GrandMaster3 };

    /// <summary>
    /// CharId must stay equal to the Id of Character, so that both describe the same animal.
    /// </summary>
    [Bind] public DataLoadout Loadout { get; } = new() { CharId = "lion", ItemKeys = { Worn } };

    [Bind] public CharacterObject Lion => Assets.Load<CharacterObject>("LionCharacter")!;

    [Bind] public Reward Won { get; } = new() { Category = RewardCategory.Item, Type = "coffee_mug", Amount = 1, ReceiverChar = "cat" };

    [Handler]
    private void Lift(MetagameItem item)
    {
        var view = ViewInstance.SceneObject;
        // The selected cell may still be hidden, so inactive objects are searched for it. The
        // item's own cell must be active, as First throws when no cell holds the item.
        view.GetComponentInChildren<SelectedItemCell>(includeInactive: true)!.SetItemCell(view.GetComponentsInChildren<ItemCell>().First(cell => cell.Item == item), showEquip: true);
    }

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        // Comes before the loop below, which relies on a loadout being found for this animal.
        CharacterRules.Earn(account, "cat", 1);
        foreach (var (item, tokens) in new[] { ("coffee_mug", 1), ("leaf_cape", 30), ("vampire_tooth", 2), ("trophy_belt", 1) })
            ItemRules.Earn(account, item, "cat", tokens, 0);

        // Leaves "vampire_tooth" and "trophy_belt" earned but not worn, so the list has items in
        // both states.
        foreach (var item in Worn[..2])
            LoadoutRules.Find(account, "cat")!.ItemKeys.Add(item);
    }
}
