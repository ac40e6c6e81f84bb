/*
 * Follows a primal instinct from its award to its celebration, once as a reward that opens its own
 * screen and once as a bar on the animal's details.
 */
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Metagame.Rewards;
using Game.Screens.Characters;
using Game.Screens.Rewards;
using Protos;

namespace Game.Screens.Tests.Characters;

public sealed class InstinctTests : ScreenTest
{
    [Fact]
    public void An_instinct_awakes_before_the_eyes_of_whoever_wins_it()
    {
        CharacterRules.Earn(Account, "gorilla", 1);
        var reward = new Reward { Category = RewardCategory.PrimalInstinct, Type = "gorilla_instinct", ReceiverChar = "gorilla", Amount = 1 };
        var reveal = Open<RewardViewController>(Account, new RewardReveal(new CollectedRewards([reward], RewardsDelta.None), "test"));
        WaitFor<PrimalInstinctViewController>();
        Wait(2);
        See("Group hug");

        // Two seconds in, going back is still refused; after five more it closes the instinct, and
        // the reveal that led to it must go as well.
        GoBack();
        On<PrimalInstinctViewController>();
        Wait(5);
        GoBack();
        Assert.IsNotType<PrimalInstinctViewController>(Top);
        Wait(2);
        Assert.False(reveal.ViewSceneObject.Exists());
    }

    [Fact]
    public void An_instinct_is_celebrated_once()
    {
        CharacterSamples.Furnish(Account);
        var upgrade = UpgradeRules.GetOrCreate(Account, "cat");
        upgrade.PrimalInstinctUnlocked = true;
        CharacterRules.EarnPrimalInstinct(Account, "cat", "cat_instinct");
        Account.Inventory.Touch();
        Open<CharacterStatsSideBarViewController>(Account);
        Assert.True(Runtime.Scenes.FindFirst<PrimalInstinctBar>()!.IsAwaking);
        See("Foul trick");

        // Three seconds let the awakening pass. The same account then opens the details again, and
        // no active bar may be awaking.
        Wait(3);
        Open<CharacterStatsSideBarViewController>(Account);
        Assert.DoesNotContain(Runtime.Scenes.FindAll<PrimalInstinctBar>(), static bar => bar.IsActiveAndEnabled && bar.IsAwaking);
    }
}
