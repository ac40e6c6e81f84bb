using Backend.Matches;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Modes;
using Game.Match.Bots;
using Game.Match.Configuration;
using Protos;

namespace Game.Metagame.Tests.Matches;

public sealed class BotTests : CacheTest
{
    public BotTests() => Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());

    [Theory]
    [InlineData(0)]
    [InlineData(7)]
    [InlineData(15)]
    public void Bots_keep_up_with_the_player_whom_they_meet(uint level)
    {
        CharacterRules.Earn(Account, "cat", 1);
        CharacterRules.Select(Account, "cat");
        (CharacterRules.Find(Account, "cat")!.Level, CharacterRules.Find(Account, "cat")!.Trophies) = (level, level * 100);
        var maker = new BotMaker(Account.Config, Mode("solo"), Now, new Dice());
        foreach (var character in Config.ConfigChars)
        {
            var bot = maker.Make(character.Id, Account);

            Assert.InRange(bot.Level, (int)level - 1, (int)level + 1);
            Assert.InRange(bot.Score, (int)level * 100 - 30, (int)level * 100 + 30);
            Assert.All([bot.ProfileCharacterUpgrade.Weapon1, bot.ProfileCharacterUpgrade.Weapon2, bot.ProfileCharacterUpgrade.Weapon3], weapon => Assert.InRange((int)weapon.Damage, bot.Level - 1, bot.Level + 1));
            Assert.Equal(bot.Level == 0, bot.Items.Items.Count == 0 && bot.ProfileCharacterUpgrade.GroundSpeed == 0);
            Assert.All(bot.Items.Items, item => Assert.True(Account.Config.ItemConfig.IsAllowedToUse(Account.Config.ItemConfig.GetKeyById(item.Id)!, character.Id)));
        }
    }

    [Fact]
    public void Bots_wear_items_for_team_mates_only_among_team_mates()
    {
        CharacterRules.Earn(Account, "cat", 1);
        CharacterRules.Select(Account, "cat");
        CharacterRules.Find(Account, "cat")!.Level = 15;
        Assert.DoesNotContain("doctors_coat", WornIn("solo"));
        Assert.Contains("doctors_coat", WornIn("trio"));

        IEnumerable<string?> WornIn(string mode)
        {
            var maker = new BotMaker(Account.Config, Mode(mode), Now, new Dice());
            return Config.ConfigChars.SelectMany(character => maker.Make(character.Id, Account).Items.Items).Select(item => Account.Config.ItemConfig.GetKeyById(item.Id)).ToArray();
        }
    }

    /// <summary>With another strategy, bots with names would be stronger or weaker than the match's own bots.</summary>
    [Fact]
    public void Bots_with_names_play_as_well_as_those_of_the_match()
    {
        var bots = Runtime.Get<AssetDatabase>().Load<BotConfigObject>("SurvivalBots")!;
        for (var trophies = 0; trophies < 1000; trophies += 10)
        {
            bots.GetProfilesByTrophies(trophies, out var strategy);
            Assert.Equal(strategy, BotMaker.ChooseStrategy(trophies));
        }
    }

    private DataGameMode Mode(string key) => Account.Config.GameModeConfig.GetGameMode(key, MetagameGameModeConfig.SlotsAny)!;

    private sealed class Dice() : Random(1);
}
