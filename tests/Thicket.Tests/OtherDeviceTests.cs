/*
 * Checks that a veteran's account alone, without any preferences on the device, is enough to spare
 * the player all introductions. The test first raises the account to a late stage, then forgets
 * the local preferences and restarts. It comes home several times, notes each screen that appears
 * there, and finally compares these names with Introductions and checks the marks for new modes,
 * the growth of home and the counts of tips.
 */
using Game.Account.Characters;
using Game.Account.Modes;
using Game.Match.Skills;
using Game.Metagame;
using Game.Metagame.Modes;
using Game.Platform.Preferences;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Protos;

namespace Thicket.Tests;

/// <summary>A player with an old account starts the game on a new device.</summary>
public sealed class OtherDeviceTests : AccountsTest
{
    /// <summary>
    /// One visit is not enough, since another screen may appear at a later homecoming.
    /// </summary>
    private const int Homecomings = 8;

    /// <summary>Screens that introduce a feature, or celebrate something that the player has had for long.</summary>
    private static readonly string[] Introductions =
        ["LeagueCelebration", "NewPrestigeTitleAnimation", "JoinClanLandingPopup", "GenericCarouselPopup", "LiveOpsCollectionsRulesPopup", "Progression", "Dialog"];

    [Fact]
    public void A_veteran_is_no_newcomer_there()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        CallAlways(ann);
        // Data is written directly here, so each changed part of the account gets a Touch after
        // its last write.
        ChangeUnheard(ann, static account =>
        {
            var player = account.Player.Data;
            (player.Trophies, player.MaxTrophies, player.SeasonMaxTrophies, player.League, player.TrophyRoadClaimed) = (9_200, 9_200, 9_200, 10, 9_000);
            account.Player.Touch();
            foreach (var animal in account.Config.CharacterConfig.Chars.Select(static animal => animal.Id).ToArray())
            {
                CharacterRules.Earn(account, animal, 10);
                account.Get<PlayerStats>().Data.CharStats[animal] = new PlayerCharStats { MatchesPlayed = 60 };
            }

            // This runs after the loop that earns the animals, so that it reaches all of them. The
            // title is derived from the same score of 1200 that is stored, which keeps the two
            // consistent.
            foreach (var animal in account.Inventory.Data.Characters)
                (animal.Trophies, animal.MaxTrophies, animal.TrophyRoadScore, animal.PrestigeTitle, animal.IsNew) = (1200, 1200, 1200, account.Config.PrestigeConfig.GetTitleForScore(1200), false);

            account.Inventory.Touch();
            account.Get<PlayerStats>().Touch();
            // The keys are copied first because the loop writes to the collection they come from.
            foreach (var feature in account.UnlockedFeatures.Data.Features.Keys.ToArray())
                account.UnlockedFeatures.Data.Features[feature] = true;

            account.UnlockedFeatures.Touch();
        });
        // This makes the device new: the preferences go while the account stays. It has to precede
        // the restart, which then begins without them.
        using (ann.Runtime.Enter())
            PlayerPreferences.ForgetPlayer();

        ann.Restart();
        var seen = new List<string>();
        for (var visit = 0; visit < Homecomings; visit++)
        {
            ann.Wait(6);
            // Closes whatever covers the main menu, one screen at a time. The limit of 10 ends the
            // loop if a screen keeps coming back.
            for (var more = 0; more < 10 && ann.Top is not MainMenuController; more++)
            {
                seen.Add(ann.Top!.GetType().Name);
                ann.GoBack();
                ann.Wait(2);
            }

            // Leaving for the shop and returning makes the next round a real homecoming.
            ann.Open<ShopViewController>();
            using (ann.Runtime.Enter())
                ann.Runtime.Get<Menus>().GoHome();

            ann.WaitForHome();
        }

        TestContext.Current.TestOutputHelper?.WriteLine(string.Join('\n', seen));
        // Names are compared by their beginning, so "Dialog" also covers any controller whose type
        // name merely starts with it.
        Assert.DoesNotContain(seen, screen => Introductions.Any(introduction => screen.StartsWith(introduction, StringComparison.Ordinal)));
        using var _ = ann.Runtime.Enter();
        var schedule = ann.Runtime.Get<GameModeSchedule>();
        Assert.DoesNotContain(schedule.Slots, slot => schedule.GetGameModeTag(slot) == GameModeTag.New);
        Assert.True(ann.Runtime.Get<HomeGrowth>().HasEverything);

        // Tips in matches count the matches in which they appeared, each under its subject.
        var pocketItems = ann.Runtime.Get<AssetDatabase>().Load<SkillsConfigObject>("SkillsConfigData")!.SkillObjects
            .Where(static skill => skill.Category == SkillCategory.Consumable).Select(static skill => skill.SkillName).ToArray();
        Assert.NotEmpty(pocketItems);
        // The preferences were forgotten before the restart, yet each subject must count at least
        // 3 matches, as if the player had already seen its tip that often.
        Assert.All([.. pocketItems, "Stars", "Water"], static subject => Assert.InRange(PlayerPreferences.GetTimesToldOf(subject), 3, int.MaxValue));
    }
}
