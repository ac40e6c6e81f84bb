/*
 * Checks that the reward lists made for two animals fill exactly the gaps in an account. Each list
 * is computed, checked for usable rewards, earned, and computed again, when it must be empty. The
 * end state is then compared with the configured requirements for the level.
 */
using Game.Account.Characters;
using Game.Account.Items;
using Game.Account.Rewards;
using Game.Platform.Clock;
using Game.Screens.Cheats;
using Protos;

namespace Game.Screens.Tests.Cheats;

public sealed class WantedRewardsTests : ScreenTest
{
    private const int Level = 5;

    /// <summary>Rewards that a player cannot use are replaced by money, so each list must match exactly what the player lacks.</summary>
    [Fact]
    public void Whoever_gets_what_he_lacks_has_all_of_it_and_lacks_nothing_more()
    {
        var now = Runtime.Get<SafeClock>().Now();
        string[] animals = ["eagle", "gorilla"];
        var wanted = new WantedRewards(Account, now, animals);
        // Functions instead of lists, because each is evaluated twice, and the first time only
        // after the earlier rewards have been earned.
        foreach (var find in (Func<IEnumerable<Reward>>[])[() => wanted.CharactersUpTo(Level), () => wanted.Skins, () => wanted.PrimalInstincts, () => wanted.Stickers, () => wanted.ItemsUpTo(Level)])
        {
            // The copy fixes the rewards before they are earned; a lazy sequence could change
            // while the account does.
            var rewards = find().ToList();
            Assert.NotEmpty(rewards);
            Assert.All(rewards, reward => Assert.True(RewardUtils.CanUse(Account, reward), $"{reward}"));
            RewardRules.Earn(Account, rewards, now);
            Assert.Empty(find());
        }

        Assert.All(animals, animal =>
        {
            Assert.True(CharacterRules.HasSkin(Account, animal, 2));
            Assert.Equal((uint)Account.Config.CharacterUpgradeConfig.PowerUnitsRequiredByLevel(Level), CharacterRules.Find(Account, animal)!.Amount);
        });
        Assert.All(Account.Items.Data.Items.Where(item => animals.Contains(item.BelongsTo)), static item => Assert.InRange(item.Level, (uint)Level, 10u));
        // Assert.All also passes on an empty list, so this makes sure that the eagle did get an
        // item.
        Assert.NotNull(ItemRules.Find(Account, Account.Config.ItemConfig.Keys.First(key => Account.Config.ItemConfig.IsAllowedToUse(key, "eagle")), "eagle"));
    }
}
