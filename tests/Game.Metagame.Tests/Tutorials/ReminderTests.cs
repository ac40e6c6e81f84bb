/*
 * Checks which reminder a player gets before a battle, by bringing the account into one state
 * after another and asking the caches each time. The first test removes or silences one reminder
 * at a time, so its steps build on each other and cannot be reordered. The second changes only the
 * number of gems.
 */
using Game.Account.Characters;
using Game.Account.Items;
using Game.Account.Tutorials;
using Game.Match.Configuration;
using Game.Metagame.Tutorials;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.Tests.Tutorials;

public sealed class ReminderTests : CacheTest
{
    private const string Cat = "cat";

    public ReminderTests() => Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());

    [Fact]
    public void Players_are_reminded_of_the_first_thing_that_they_have_forgotten()
    {
        CharacterRules.Earn(Account, Cat, tokens: 0);
        CharacterRules.Select(Account, Cat);
        // One chest has no unlock time and the other has one long past. While the tutorial runs,
        // this comes before the possible upgrade.
        Account.Chests.Data.MatchChests.Add([new DataChest { Type = "chest_1" }, new DataChest { Type = "chest_1", UnlockTimestamp = 1 }]);
        Assert.Equal(ConditionalTutorialType.PendingChestUnlock, Caches.GetBeforeBattleTutorialReminder());

        TutorialRules.Set(Account, MetagameTutorialStepType.Complete);
        Assert.Equal(ConditionalTutorialType.CharUpgrade, Caches.GetBeforeBattleTutorialReminder());
        // With this group on, the same reminder comes in its 2d form.
        Account.AbTests.Data.Groups["selection_menu_2d"] = "true";
        Account.AbTests.Touch();
        Assert.Equal(ConditionalTutorialType.CharUpgrade2d, Caches.GetBeforeBattleTutorialReminder());

        // Two places in the loadout and three items for the cat give the next reminder its reason.
        CharacterRules.Find(Account, Cat)!.LoadoutSize = 2;
        foreach (var key in Account.Config.ItemConfig.Keys.Take(3))
            ItemRules.Earn(Account, key, Cat, 1, Now);

        // Disabling CharUpgrade also silences CharUpgrade2d, which would otherwise still be the
        // answer here.
        PlayerPreferences.SetReminderDisabled(ConditionalTutorialType.CharUpgrade);
        Assert.Equal(ConditionalTutorialType.ItemEquip2d, Caches.GetBeforeBattleTutorialReminder());

        PlayerPreferences.DisableAllReminders();
        Assert.Equal(ConditionalTutorialType.None, Caches.GetBeforeBattleTutorialReminder());
    }

    [Fact]
    public void Only_players_who_can_pay_for_a_chest_are_asked_to_make_room()
    {
        CharacterRules.Earn(Account, Cat, tokens: 0);
        CharacterRules.Select(Account, Cat);
        // This chest still needs an hour. Without gems there is no reminder, and with 100 gems the
        // same chest brings one.
        Account.Chests.Data.MatchChests.Add(new DataChest { Type = "chest_1", UnlockTimestamp = (ulong)Now + 3600 });
        Assert.Equal(ConditionalTutorialType.None, Caches.GetBeforeBattleTutorialReminder());
        Account.Wallet.EarnGems(100);
        Assert.Equal(ConditionalTutorialType.ChestsSlotsFull, Caches.GetBeforeBattleTutorialReminder());
    }
}
