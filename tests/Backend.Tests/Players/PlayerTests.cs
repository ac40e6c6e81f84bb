using Backend.Clans;
using Backend.Players;
using Backend.Storage;
using Game.Account.Clans;
using Game.Account.Leagues;
using Game.Account.Players;
using Game.Account.Reports;
using Game.Account.Routes;
using Game.Account.Subscriptions;
using Game.Account.Support;
using Protos;

namespace Backend.Tests.Players;

public sealed class PlayerTests : ServerTest
{
    public PlayerTests() => (Config.ConfigPlayer, Config.ConfigReport) = (new ConfigPlayer { CurrencyExchangeMin = 10 }, new ConfigReport { Reasons = { ["cheating"] = "" } });

    [Theory]
    [InlineData("GB", "GB")]
    [InlineData("<b>Ann</b>", "XX")]
    public async Task A_new_player_is_from_a_country_or_from_nowhere(string told, string country) =>
        Assert.Equal(country, (await Login(new AuthenticatePlayerArgs { Locale = told })).Welcome.DataPlayer.Locale);

    [Fact]
    public async Task The_tutorial_brings_what_it_can_and_no_more()
    {
        var ann = await TestPlayer.Connect(Server);
        await ann.Login(tutorial: new SyncPlayerArgs { Name = "Ann", Gold = 70, Trophies = 42, Gems = 1_000_000, SelectedCharId = "cat", Wins = 1, Kills = 9 });
        Assert.Equal(("Ann", 70u, 40, 42u, 255u), (ann.Welcome.DataPlayer.Name, ann.Welcome.DataPlayer.Gold, ann.Welcome.DataPlayer.Gems, ann.Welcome.DataPlayer.Trophies, ann.Welcome.DataPlayer.Tutorial));
        Assert.Equal((1, 9, "cat"), await ann.Look(static account => account.Get<PlayerStats>().Data.GetCharStatsAggregate()));
        await ann.DisposeAsync();

        var bob = await TestPlayer.Connect(Server);
        await bob.Login(tutorial: new SyncPlayerArgs { Gold = 1_000_000, Trophies = 1_000_000, SelectedCharId = "cat", Wins = 1_000_000, Kills = 1_000_000 });
        Assert.Equal((80u, 84u), (bob.Welcome.DataPlayer.Gold, bob.Welcome.DataPlayer.Trophies));
        Assert.Equal((2, 28, "cat"), await bob.Look(static account => account.Get<PlayerStats>().Data.GetCharStatsAggregate()));
        await bob.DisposeAsync();
    }

    [Fact]
    public async Task Gems_buy_missing_gold_at_the_servers_price()
    {
        var ann = await Login();
        await Refuses(QuenzaCodes.PreconditionFailed, () => Exchange(ann, gold: 1000, gems: 1));
        await Refuses(QuenzaCodes.PreconditionFailed, () => Exchange(ann, gold: -1000, gems: 10));
        for (var i = 0; i < 4; i++)
            await Exchange(ann, gold: 100, gems: 10);

        await Refuses(QuenzaCodes.PreconditionFailed, () => Exchange(ann, gold: 100, gems: 10));
        Assert.Equal((450, 0), await ann.Look(static account => (account.Wallet.Gold, account.Wallet.Gems)));
    }

    [Fact]
    public async Task Players_move_to_countries_that_exist_and_stay_for_a_while()
    {
        var ann = await Login();
        await Refuses(QuenzaCodes.NotFound, () => Move(ann, "Atlantis"));
        await Move(ann, "FR");
        await Refuses(QuenzaCodes.PreconditionFailed, () => Move(ann, "GB"));
        Wait(seconds: 24 * 3600);
        await Move(ann, "GB");
        Assert.Equal("GB", await ann.Look(static account => account.Player.Data.Locale));
    }

    [Fact]
    public async Task Everybody_may_look_at_a_player()
    {
        var (ann, bob) = (await Login(), await Login());
        await bob.Change(static account =>
        {
            account.Inventory.Data.Characters.Add(new DataCharacter { Id = "cat", IsUnlocked = true });
            account.Inventory.Touch();
        });

        var profile = (await IPlayers.Over(ann).GetMetagamePlayerProfile(new DefaultArgs { Parameter = bob.Id })).MetagamePlayerProfile;

        Assert.Equal((bob.Id, "cat"), (profile.Player.Id, profile.DataInventory.Characters[0].Id));
        Assert.True(NameRules.IsRandomName(profile.Player.Name));
        await Refuses(QuenzaCodes.NotFound, () => IPlayers.Over(ann).GetMetagamePlayerProfile(new DefaultArgs { Parameter = "nobody" }));
    }

    [Fact]
    public async Task A_code_brings_its_present_once_by_mail()
    {
        Codes.Add("OTTERS", new RewardList { Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 7 } } });
        var (ann, bob) = (await Login(), await Login());
        await Refuses(QuenzaCodes.NotFound, () => Redeem(ann, "OTTER"));
        await Redeem(ann, " otters ");
        await Redeem(bob, "OTTERS");
        await Refuses(QuenzaCodes.Conflict, () => Redeem(ann, "OTTERS"));

        Assert.Equal(7u, Assert.Single((await Fetch(ann, "code-OTTERS")).Rewards).Amount);
        await Refuses(QuenzaCodes.Conflict, () => Fetch(ann, "code-OTTERS"));
        await Refuses(QuenzaCodes.NotFound, () => Fetch(ann, "code-OTTER"));
        Assert.Equal((47, 40), (await ann.Look(static account => account.Wallet.Gems), await bob.Look(static account => account.Wallet.Gems)));
    }

    [Fact]
    public async Task A_play_pass_pays_all_that_waits()
    {
        var ann = await Login();
        foreach (var id in new[] { "play-pass-may", "play-pass-june", "gift" })
            await ann.Change(account => MailRules.Send(account, id, new RewardList { Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 7 } } }, Now));

        Assert.True((await Login(ann.Welcome.Token)).Welcome.GooglePlayPass.HasGooglePlayPassRewards);
        var again = await Login(ann.Welcome.Token);
        Assert.Equal(2, (await IPlayPass.Over(again).ClaimPendingRewards()).Rewards.Count);
        Assert.Empty((await IPlayPass.Over(again).ClaimPendingRewards()).Rewards);
        Assert.Equal(54, await again.Look(static account => account.Wallet.Gems));
    }

    [Fact]
    public async Task An_erased_account_is_gone()
    {
        var (ann, bob) = (await Login(league: 1), await Login());

        await IReports.Over(ann).CreateReport(new CreateReportArgs { DefendantId = bob.Id, Reason = "cheating", ClaimantMessage = "It was me, Ann." });
        await ISupportTickets.Over(ann).CreateTicket(new SupportTicket { Form = 1, Fields = { [1] = "I am Ann." } });
        Codes.Add("OTTERS", new RewardList());
        await Redeem(ann, "OTTERS");
        await Server.Do(transaction =>
        {
            var book = new ClanBook(transaction);
            var packages = new[] { new PackageRecord { BuyerId = ann.Id }, new PackageRecord { Shares = { new ShareRecord { PlayerId = ann.Id } } } };
            book.Add(new ClanRecord { Id = "left", AllowApplication = true, AutoApprove = true, Members = { new MemberRecord { PlayerId = bob.Id } }, Packages = { packages } });
            book.Add(new ClanRecord { Id = "asked", AllowApplication = true, Members = { new MemberRecord { PlayerId = bob.Id } } });
            return true;
        });
        await Apply(ann, "left");
        await IClans.Over(ann).RemoveMember(new DefaultArgs { Parameter = ann.Id });
        await Apply(ann, "asked");

        await IAccounts.Over(ann).ErasePlayerAccount();

        Assert.Empty(await Server.Do(transaction => FindTraces(transaction.Database, ann.Id)));
        await Refuses(QuenzaCodes.Unauthorized, () => Move(ann, "FR"));
        Assert.NotEqual(ann.Id, (await Login(ann.Welcome.Token)).Id);
        await Refuses(QuenzaCodes.NotFound, () => IPlayers.Over(bob).GetMetagamePlayerProfile(new DefaultArgs { Parameter = ann.Id }));
        Assert.DoesNotContain((await IRankings.Over(bob).GetTop(new GetTopArgs { PageSize = 9 })).Ranking, player => player.Id == ann.Id);
    }

    /// <summary>Returns the tables that still contain a player's id.</summary>
    private static List<string> FindTraces(Database database, string playerId) =>
    [
        .. from table in database.Read("SELECT name FROM sqlite_master WHERE type = 'table'", static row => row.GetString(0))
           from column in database.Read($"SELECT name FROM pragma_table_info('{table}')", static row => row.GetString(0))
           where (long)database.Find($"SELECT COUNT(*) FROM {table} WHERE instr({column}, ?1) > 0", playerId)! > 0
           select $"{table}.{column}",
    ];

    private static Task Exchange(TestPlayer player, int gold, int gems) => IPlayers.Over(player).ExchangeGems(new ExchangeGemsArgs { MissingGold = gold, GemsCost = gems });

    private static Task Move(TestPlayer player, string country) => IPlayers.Over(player).UpdateLocale(new DefaultArgs { Parameter = country });

    private static Task Apply(TestPlayer player, string clanId) => IClans.Over(player).ApplyForClan(new ClanApplicationArgs { ClanId = clanId, Message = "Let Ann in!" });

    private static Task Redeem(TestPlayer player, string code) => IRedeemCodes.Over(player).RedeemCode(new RedeemCodeArgs { Code = code });

    private static Task<RewardList> Fetch(TestPlayer player, string id) => IPlayers.Over(player).ClaimReward(new DefaultArgs { Parameter = id });

}
