/*
 * Checks what the popup of a saga map level offers, depending on the player's progress. Each test
 * furnishes a sample map in the account, picks or changes a level's data, and only then opens the
 * popup on that account.
 */
using Game.Account.SagaMaps;
using Game.Screens.SagaMaps;

namespace Game.Screens.Tests.SagaMaps;

public sealed class SagaMapLevelTests : ScreenTest
{
    [Fact]
    public void A_locked_level_says_what_opens_it_and_nothing_about_its_animal()
    {
        var map = SagaMapSamples.Furnish(Account, levels: 0);
        // Only levels whose animal has a bonus above 1 are of use, because without one the missing
        // bonus in the popup would prove nothing.
        var locked = map.LevelsSorted.Where(level => !level.Unlocked && map.GetBonus(level.CharId) > 1).ToArray();
        Assert.NotEmpty(locked);
        var popup = Open<SagaMapLevelPopupController>(Account, locked[0].Level);
        See(popup.Requirement);
        Assert.False(Shows("equip") || Shows("buy") || popup.HasBonus);
    }

    [Fact]
    public void Who_has_a_reward_to_collect_can_play_on_all_the_same()
    {
        var map = SagaMapSamples.Furnish(Account, levels: 3);
        var mission = map.Missions.First(static mission => mission.Level == 4);
        // A score equal to the target is already enough for the claim button.
        mission.Score = mission.TargetScore;
        Open<SagaMapLevelPopupController>(Account, 4);
        Assert.True(Shows("claim") && Shows("play"));
    }
}
