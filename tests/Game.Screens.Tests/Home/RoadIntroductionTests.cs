using Game.Account.Characters;
using Game.Account.Tutorials;
using Game.Platform.Preferences;
using Game.Screens.Home;
using Game.Screens.TrophyRoad;
using Game.Screens.Tutorials;
using Protos;

namespace Game.Screens.Tests.Home;

public sealed class RoadIntroductionTests : ScreenTest
{
    [Fact]
    public void A_new_player_is_led_to_his_first_reward_once()
    {
        Answer("metagame.trophyRoadHandler.claimReward", static _ => new PurchaseAnswer());
        CharacterRules.Earn(Account, "cat", 1);
        CharacterRules.Select(Account, "cat");
        var (player, fox) = (Account.Player.Data, CharacterRules.Find(Account, "cat")!);
        (player.Tutorial, player.League, player.Trophies, player.SeasonMaxTrophies, player.MaxTrophies) = ((uint)MetagameTutorialStepType.Complete, 1, 90, 90, 90);
        (fox.Trophies, fox.SeasonMaxTrophies) = (90, 90);
        Account.Chests.Data.MatchChests.Add([new DataChest { Type = "chest_1", League = 1 }, new DataChest(), new DataChest(), new DataChest()]);

        Open<MainMenuController>(Account);
        Wait(1);
        See("Your trophies have earned you something. Come and see!");
        Tap("league");
        On<ProgressionViewController>();
        Wait(3);
        See("Every step on this road is a reward. This one is yours: tap it!");
        Tap("+50");
        Wait(3);
        Assert.Equal(20u, player.TrophyRoadClaimed);
        Assert.False(PlayerPreferences.GetCanShowReminder(ConditionalTutorialType.PresentTrophyRoad));
    }
}
