using Backend.Hosting;
using Backend.Shop;
using Game.Account.Characters;
using Game.Account.PiggyBank;
using Game.Account.Routes;
using Protos;

namespace Backend.Tests.PiggyBank;

public sealed class PiggyBankTests : ServerTest
{
    private readonly StandInStore _store = new();

    public PiggyBankTests()
    {
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["eu21_piggy_bank"] = "group" } };
        Config.ConfigLeagues.Add([new ConfigLeague(), new ConfigLeague()]);
        Config.ConfigStore = new ConfigStore { Refund = new Refund { Map = { ["bank"] = 600 } } };
        Config.ConfigChest = new ConfigChest { Groups = { ["default"] = new ConfigChestGroup { Types_ = { ["chest_2"] = new ConfigChestType { CharMin = 10 } } } } };
        Config.ConfigPiggyBank = new ConfigPiggyBank
        {
            MinimumToOpenFactor = 0.5,
            Chests = { ["chest_1"] = 25 },
            PiggyBanksABTestTypes = { ["group"] = new PiggyBankABTestType { PiggyBanks = { ["1"] = Bank(new BuyInfo { Type = "hard", Price = 20 }), ["2"] = Bank(new BuyInfo { Type = "sku", Info = "bank" }, odds: "chest_2") } } },
        };
    }

    [Fact]
    public async Task A_bank_opens_half_full_for_gems_and_gives_its_part()
    {
        var ann = await Login();
        var before = await Look(ann);
        await Fill(ann, chests: 1);
        await Refuses(() => IPiggyBank.Over(ann).OpenPiggyBank());

        await Fill(ann, chests: 2);
        var answer = await IPiggyBank.Over(ann).OpenPiggyBank();

        Assert.Equal((2, 0), (answer.PiggyBank.Level, answer.PiggyBank.Points));
        Assert.Equal((before.Gold + 750, before.Gems - 20 + 30), await Look(ann));
    }

    [Fact]
    public async Task Who_pays_real_money_gets_what_he_was_promised_once_and_also_after_the_bank_has_emptied()
    {
        Config.ConfigChars.Add(new ConfigCharacter { Id = "cat" });
        var ann = await Login();
        await Fill(ann, chests: 2);
        await IPiggyBank.Over(ann).OpenPiggyBank();
        await Fill(ann, chests: 4);
        await Refuses(() => IPiggyBank.Over(ann).OpenPiggyBank());
        var promised = await IPiggyBank.Over(ann).CanOpenPiggyBank();
        var before = await Look(ann);

        Wait(2 * 3600);
        Assert.Equal(0, await ann.Look(account => PiggyBankRules.GetPoints(account, Now)));
        Assert.True(await Server.Settle(_store.Sell("bank", 600, $$"""{"o": "", "p": "{{ann.Id}}"}""")));
        Assert.False(await Server.Settle(_store.Sell("bank", 600, $$"""{"o": "", "p": "{{ann.Id}}"}""")));

        Assert.Equal((before.Gold + 1000, before.Gems + 40), await Look(ann));
        Assert.Equal(promised.PiggyBank, await ann.Look(static account => account.PiggyBank.Data));
    }

    [Fact]
    public async Task Asking_again_does_not_change_what_the_bank_holds()
    {
        Config.ConfigChars.Add("abcdefgh".Select(static id => new ConfigCharacter { Id = $"{id}" }));
        var ann = await Login();
        await ann.Change(static account =>
        {
            foreach (var character in account.Config.CharacterConfig.Chars)
                CharacterRules.Earn(account, character.Id, 1);
        });
        await Fill(ann, chests: 2);
        await IPiggyBank.Over(ann).OpenPiggyBank();
        await Fill(ann, chests: 4);

        var promised = await IPiggyBank.Over(ann).CanOpenPiggyBank();
        Assert.Contains(promised.Rewards, static reward => reward.Category == RewardCategory.Character);
        for (var i = 0; i < 10; i++)
            Assert.Equal(promised, await IPiggyBank.Over(ann).CanOpenPiggyBank());
    }

    private protected override AccountServerOptions Configure(AccountServerOptions options) => options with { Receipts = _store };

    private static PiggyBankContents Bank(BuyInfo price, string odds = "") => new() { BuyInfo = price, ExpirationTime = 3600, MaxPoints = 100, Rewards = new PiggyBankRewards { SoftCurrency = 1000, HardCurrency = 40, UseOddsFromChestType = odds } };

    private Task Fill(TestPlayer player, int chests) => player.Change(account =>
    {
        for (var i = 0; i < chests; i++)
            PiggyBankRules.AddPoints(account, "chest_1", Now);
    });

    private static Task<(int Gold, int Gems)> Look(TestPlayer player) => player.Look(static account => (account.Wallet.Gold, account.Wallet.Gems));
}
