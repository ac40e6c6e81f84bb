/*
 * Leads a new player through the tutorial for the first upgrade, from the main menu to the
 * animal's details and back. The purchase is tried twice: the first request is dropped, which must
 * bring the same hint back, and the second is answered by the test. TakeUpgrade performs both
 * tries, up to the tap on buy.
 */
using Game.Account.Characters;
using Game.Account.Tutorials;
using Game.Metagame.Connection;
using Game.Screens.Characters;
using Game.Screens.Home;
using Game.Screens.Tutorials;
using Game.Screens.Upgrades;
using Protos;

namespace Game.Screens.Tests.Characters;

public sealed class FirstUpgradeTests : ScreenTest
{
    [Fact]
    public void A_new_player_is_led_to_his_first_upgrade_and_back()
    {
        CharacterRules.Earn(Account, "cat", 0);
        CharacterRules.Select(Account, "cat");
        Account.Player.Data.Tutorial = (uint)MetagameTutorialStepType.MatchBot2;
        Account.Player.Touch();
        Open<MainMenuController>(Account);
        Wait(1);
        Assert.True(CanTap("battle"));
        Tap("animals");
        WaitFor<CharacterStatsSideBarViewController>();
        Wait(2);
        TakeUpgrade();

        // The connection is lost before the server answers.
        Runtime.Get<MetagameClientQueue>().ClearAllRequests();
        GoBack();
        Wait(1);
        // Registered only after the first try. The answer is built on a clone, so the account
        // learns of level 1.1 through the reply and not beforehand.
        Answer("metagame.characterHandler.upgradeCharacterLevel", _ =>
        {
            var upgrade = UpgradeRules.Get(Account, "cat").Clone();
            upgrade.Upgrades.LevelsReached.Add("1.1");
            return new CharacterUpgradeAnswer { CharUpgrade = upgrade, LoadoutSize = 1 };
        });
        var said = new HashSet<string>();
        // Gathers the texts of each rendered frame from here on, because a hint that flashes up
        // for one frame would escape a check at the end.
        Runtime.Loop.On(FramePhase.Render, () => said.UnionWith(Texts));
        TakeUpgrade();

        // The next step waits for the celebration, and does not flash up before it.
        Assert.DoesNotContain("Much stronger! Try it out in battle.", said);
        Wait(6);

        On<CharacterStatsSideBarViewController>();
        See("Much stronger! Try it out in battle.");
        Tap("back");
        Wait(1);
        On<MainMenuController>();
        See("Battle!");
    }

    private void TakeUpgrade()
    {
        See("The first upgrade is on us. Take it!");
        new Finger(Runtime).Tap(Runtime.Scenes.FindAll<MiniLevelView>().First(static node => node.IsActiveAndEnabled && node.Level?.Config.Level == "1.1"));
        Wait(2);
        On<UpgradeTreeConfirmationPopupViewController>();
        Assert.True(Runtime.Get<Overlayer>().IsLeading);
        Tap("buy");
    }
}
