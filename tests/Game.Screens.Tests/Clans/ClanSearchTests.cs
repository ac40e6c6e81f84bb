/*
 * Checks how a player finds, enters, loses, founds and edits a clan. Answer sets the server's
 * reply for a route, either as a function or as a task the test completes later, and the tests
 * rely on a newer reply replacing the older one. Hear plays the server's pushes. What follows is
 * read from the screen on top, its rows and texts, the wallet and the arguments that were sent.
 */
using Game.Account.Clans;
using Game.Account.Routes;
using Game.Metagame.Clans;
using Game.Screens.Clans;
using Game.Screens.Shop;
using Protos;

namespace Game.Screens.Tests.Clans;

public sealed class ClanSearchTests : ScreenTest
{
    private const string Search = "metagame.clanHandler.searchClans";
    private const string Create = "metagame.clanHandler.createClan";

    [Fact]
    public void Suggestions_take_everybody_until_the_player_wants_to_see_others()
    {
        var screen = Open<ClanSearchScreenViewController>();
        Assert.DoesNotContain("Storm Paws", Texts);
        See("Otter Bay");
        Tap("goToSearch");
        Tap("privacy");
        Tap("By request");
        Tap("ok");
        // Storm Paws was hidden before, so the filter does more than shorten the list: it brings
        // in clans that the suggestions leave out.
        Assert.Equal(["Storm Paws"], screen.Rows.Select(static row => row.Name));

        // A search by name ignores the filters.
        Answer(Search, static _ => new SearchClansAnswer { Clans = { new ClanSearchResult { Id = "1", Name = "Furets", Language = "fr", AutoApprove = true } } });
        Write("query", "fur");
        Tap("find");
        See("Furets");
        // Emptying the field is enough to drop the result; "find" isn't tapped again.
        Write("query", "");
        Assert.DoesNotContain("Furets", Texts);
    }

    [Fact]
    public void Of_two_searches_the_later_one_counts_and_a_failure_leaves_suggestions()
    {
        var first = new TaskCompletionSource<Google.Protobuf.IMessage>();
        var screen = Open<ClanSearchScreenViewController>();
        Tap("goToSearch");
        Answer(Search, first.Task);
        Write("query", "a");
        Tap("find");
        Answer(Search, static _ => new SearchClansAnswer { Clans = { new ClanSearchResult { Id = "2", Name = "Badgers" } } });
        Write("query", "b");
        Tap("find");
        // The first search is answered after the second. Its Ants must neither replace the Badgers
        // nor leave the screen loading.
        first.SetResult(new SearchClansAnswer { Clans = { new ClanSearchResult { Id = "1", Name = "Ants" } } });
        Wait(0.1);
        Assert.Equal(["Badgers"], screen.Rows.Select(static row => row.Name));
        Assert.False(screen.IsLoading);

        Answer(Search, static _ => throw new RequestException(QuenzaCodes.Unknown));
        Tap("find");
        See("The search didn't work. Please try again!", "Otter Bay");
    }

    [Fact]
    public void Nobody_searches_before_clans_open()
    {
        Open<ClanSearchScreenViewController>();
        Assert.True(CanTap("goToSearch"));
        Account.Player.Data.League = 1;
        // The league was written straight into the data, so Touch is needed to announce the
        // change.
        Account.Player.Touch();
        Wait(0.1);
        See("Clans: from league 2 up");
        Assert.False(Shows("goToSearch"));
    }

    [Fact]
    public void One_to_three_languages_are_chosen()
    {
        var popup = Open<ClanLanguageFilterPopupViewController>((IReadOnlyList<string>)["en"]);
        Tap("English");
        // The tap on the last chosen language changes nothing, since one has to remain. Once
        // Chinese is added, the same tap removes English.
        Assert.Equal(["en"], popup.Chosen);
        Tap("简体中文");
        Tap("English");
        Assert.Equal(["zh-CN"], popup.Chosen);
    }

    [Fact]
    public void Who_is_let_in_goes_on_to_his_clan()
    {
        Open<ClanSearchScreenViewController>();
        // Has to be in place before the approval is heard, because the clan's screen shows what
        // this answer describes and not the "Otters" of the push.
        Answer("metagame.clanHandler.getClan", static _ => ClanSamples.Describe());
        Hear(IClans.ApplicationApproved, new DataClan { Id = ClanSamples.Id, Name = "Otters" });
        Wait(1);
        On<ClanScreenViewController>();
        See("月光水獭");
        Hear(IClans.RemovedFromClan, new DefaultArgs());
        Wait(1);
        Assert.False(Top is ClanScreenViewController);
        See("You're not in that clan any more");
    }

    [Fact]
    public void Who_has_left_his_clan_on_another_device_sees_it_no_longer()
    {
        Open<ClanScreenViewController>();
        // The clan disappears from the cache without a push about a removal. The screen closes as
        // before, but the player left by himself and isn't told so.
        Runtime.Get<Game.Metagame.MetagameCacheCollection>().ClanCache.UpdateCache(null);
        Wait(1);
        Assert.False(Top is ClanScreenViewController);
        Assert.DoesNotContain("You're not in that clan any more", Texts);
    }

    [Fact]
    public void A_new_clan_is_paid_once_and_only_if_it_comes_to_be()
    {
        var asked = new List<ClanCreationArgs>();
        Open<ClanCreationViewController>(ClanForm.New);
        Tap("500");
        // The name is still empty, so this tap ends at the form's own check, before any reply for
        // the route is set.
        See("2 to 12 letters, please, and no punctuation");
        Write("name", " Sea Otters ");
        Write("description", "Everybody is welcome here");
        Tap("raise");
        Answer(Create, args =>
        {
            asked.Add((ClanCreationArgs)args);
            throw new RequestException(QuenzaCodes.BadRequest);
        });
        Tap("500");
        See("We couldn't create your clan. No charge.");
        // The refused request has cost nothing. The name was sent without the spaces around it, as
        // the next check shows.
        Assert.Equal(1200, Account.Wallet.Gold);
        Assert.Equal(("Sea Otters", "Everybody is welcome here", 100, "en", true), (asked[0].Name, asked[0].Description, asked[0].RequiredScore, asked[0].Language, asked[0].AutoApprove));

        var late = new TaskCompletionSource<Google.Protobuf.IMessage>();
        Answer(Create, late.Task);
        Answer("metagame.clanHandler.getClan", static _ => new GetClanAnswer());
        Tap("500");
        // While the answer is pending the button is locked, so a second tap can't pay again.
        // Afterwards 1200 - 500 = 700 gold is left.
        Assert.False(CanTap("500"));
        late.SetResult(new ClanCreationAnswer { ClanId = "new" });
        Wait(1);
        Assert.Equal((700, "new"), (Account.Wallet.Gold, Account.Clan.Data.Id));
        Assert.False(Top is ClanCreationViewController);
    }

    [Fact]
    public void Who_lacks_the_gold_can_get_it_first_and_keeps_what_he_has_written()
    {
        Open<ClanCreationViewController>(ClanForm.New);
        // Leaves 200 of 1200 gold, too little for the price of 500.
        Account.Wallet.SpendGold(1000);
        Write("name", "Otters");
        Tap("500");
        On<OfferCurrencyPopupViewController>();
        GoBack();
        Assert.Equal("Otters", On<ClanCreationViewController>().Name);
    }

    [Fact]
    public void An_owner_who_has_lost_trophies_keeps_what_his_clan_asks_for()
    {
        Open<ClanScreenViewController>();
        GoBack();
        Account.Player.Data.Trophies = 50;
        Account.Player.Touch();
        // The clan asks for 600 trophies and its owner has 50. Saving a new description must send
        // the 600 unchanged, not lower it to what he could meet himself.
        Runtime.Get<MetagameClanCache>().SetClan(ClanSamples.Id, new GetClanAnswer(ClanSamples.Describe()) { RequiredScore = 600 });
        var sent = new ClanCreationArgs();
        Answer("metagame.clanHandler.updateClan", args =>
        {
            sent = (ClanCreationArgs)args;
            return new DefaultAnswer { Code = QuenzaCodes.Ok };
        });
        Open<ClanCreationViewController>(Account, ClanForm.Edit);
        Assert.False(Find<Engine.Ui.InputField>("name").IsInteractable);
        Write("description", "New times");
        Tap("save");
        Assert.Equal((600, "New times"), (sent.RequiredScore, sent.Description));
    }
}
