/*
 * Plays through what clan members do together: helping with chests, sharing packages, managing
 * members, and moving between the clan, the shop and home. Tests open a screen on sample data,
 * then script the server's replies and tap, so a reply set after Open governs later requests and
 * not the first load. Time, logins and pushes change the shared clan cache behind the screens,
 * which have to follow. OpenMembers prepares the member list for a given rank.
 */
using Engine.Ui;
using Game.Account.Clans;
using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Screens.Clans;
using Game.Screens.Clans.Chat;
using Game.Screens.Shop;
using Protos;

namespace Game.Screens.Tests.Clans;

public sealed class ClanLifeTests : ScreenTest
{
    private const string Help = "metagame.chestHelperHandler.sendHelp";
    private const string Claim = "metagame.clanHandler.claimClanPurchase";

    [Fact]
    public void A_help_pays_at_once_and_counts_once()
    {
        // The first reply is held back, so the gold and the message below can only come from the
        // client acting ahead of the server.
        var (helps, late) = (0, new TaskCompletionSource<Google.Protobuf.IMessage>());
        Open<ClanChestHelpPopupViewController>();
        var gold = Account.Wallet.Gold;
        Answer(Help, late.Task);
        Tap("+10");
        See("Juniper saves 10 minutes!");
        Assert.Equal(gold + 10, Account.Wallet.Gold);
        Assert.DoesNotContain("+25", Texts);
        late.SetResult(new DefaultAnswer { Code = QuenzaCodes.Ok });
        // Counts only what is sent from here on. A second help for Juniper and one for the
        // player's own chest must both be turned down before any request goes out, so the count
        // stays 0.
        Answer(Help, _ =>
        {
            helps++;
            return new DefaultAnswer { Code = QuenzaCodes.Ok };
        });
        Tap("From Juniper");
        See("You've already helped with this chest");
        Tap("From you");
        See("Only others can help with your chest");
        Assert.Equal(0, helps);
    }

    [Fact]
    public void Who_is_too_late_to_help_hears_it_and_sees_the_list_as_it_is()
    {
        Open<ClanChestHelpPopupViewController>();
        // The refused help makes the popup load the list again, so the empty list has to be
        // scripted before the tap.
        Answer("metagame.chestHelperHandler.getRequests", static _ => new GetHelpRequestsAnswer());
        Answer(Help, static _ => throw new RequestException(QuenzaCodes.PreconditionFailed));
        Tap("+10");
        See("Too late: this chest has all the help it needs", "Nobody needs help right now");
    }

    /// <summary>A login forgets the requests and packages. On a slow line, loading them again takes many seconds.</summary>
    [Fact]
    public void The_clan_needs_and_gives_nothing_only_once_that_is_known()
    {
        const string noHelps = "Nobody needs help right now";
        var noGifts = Localize("clan_no_packages");
        Open<ClanChestHelpPopupViewController>();
        LogInAgain();
        // After the login the list is unknown, not empty. The sentence may appear only when an
        // empty answer has really arrived.
        Assert.DoesNotContain(noHelps, Texts);
        Answer("metagame.chestHelperHandler.getRequests", static _ => new GetHelpRequestsAnswer());
        // Starts the loading without waiting for it; the short wait after it lets the answer reach
        // the popup.
        Runtime.Get<MetagameClanClient>().GetChestHelps().Forget();
        Wait(0.1);
        See(noHelps);

        Open<ClanPackagesPopupViewController>();
        LogInAgain();
        Assert.DoesNotContain(noGifts, Texts);
        Answer("metagame.clanHandler.getClanPurchases", static _ => new GetClanPurchasesAnswer());
        Runtime.Get<MetagameClanClient>().GetClanPurchases(0).Forget();
        Wait(0.1);
        See(noGifts);

        // Writes a copy of the player's clan into the cache, as a login does. The wait lets the
        // open popup notice that its list has been forgotten.
        void LogInAgain()
        {
            Runtime.Get<MetagameClanCache>().UpdateCache(Account.Clan.Data.Clone());
            Wait(0.1);
        }
    }

    [Fact]
    public void Nobody_waits_for_a_list_that_does_not_come()
    {
        Answer("metagame.chestHelperHandler.getRequests", static _ => throw new RequestException(QuenzaCodes.Timeout));
        Answer("metagame.clanHandler.getClanPurchases", static _ => throw new RequestException(QuenzaCodes.Timeout));
        Open<ClanChestHelpPopupViewController>(Account);
        // Nothing was open underneath, so a popup that closes itself after the timeout leaves no
        // screen on top.
        Assert.Null(Top);
        Open<ClanPackagesPopupViewController>(Account);
        Assert.Null(Top);
        See(Localize("error_connection"));
    }

    [Fact]
    public void A_help_that_ends_the_wait_does_not_claim_to_save_ten_minutes()
    {
        var popup = Open<ClanChestHelpPopupViewController>();
        // Moves the clock to 21 seconds before the request expires. A help is worth ten minutes,
        // more than is left, so the message must speak of opening and not of minutes saved. The
        // cast keeps the subtraction signed.
        Wait((long)popup.Rows.First(static row => row.CanHelp).Request.ExpiresAt - Runtime.Get<MetagameCacheCollection>().Clock.Now() - 21);
        Tap("+10");
        See("Juniper can open the chest now!");
    }

    [Fact]
    public void Requests_end_with_their_chests()
    {
        var popup = Open<ClanChestHelpPopupViewController>();
        Assert.Equal(4, popup.Rows.Count);
        Wait(3 * 3600);
        // After 10,800 seconds three of the four requests have run out with their chests, and the
        // rows must go without the list being loaded again by hand.
        Assert.Equal(["mate0"], popup.Rows.Select(static row => row.Request.PlayerId));
        Tap("helpAll");
        See("You've helped everybody!");
        Tap("helpAll");
        See("Nobody else needs your help right now");
    }

    [Fact]
    public void A_share_costs_tickets_unless_somebody_else_had_the_last_one()
    {
        Open<ClanPackagesPopupViewController>();
        Tap("claim");
        On<ClanPackagesBuyConfirmationPopupViewController>();
        var gems = Account.Wallet.Gems;
        Tap("buy");
        See("Enjoy your gift!");
        // No ticket was set by the test: the sample data bring them, and 3 remain after the price
        // is paid. The 8 gems are the player's share.
        Assert.Equal((3, gems + 8), (Account.Wallet.ClanTickets, Account.Wallet.Gems));

        // From here on somebody else has been faster: the claim is refused, and the list that is
        // loaded after it is empty. The tickets must not be spent.
        Answer("metagame.clanHandler.getClanPurchases", static _ => new GetClanPurchasesAnswer());
        Answer(Claim, static _ => throw new RequestException(QuenzaCodes.PreconditionFailed));
        Tap("claim");
        Tap("buy");
        See("Too late: this gift is gone. You keep your tickets.");
        Assert.Empty(On<ClanPackagesPopupViewController>().Rows);
    }

    [Fact]
    public void Who_has_no_tickets_is_told_so()
    {
        Open<ClanPackagesPopupViewController>();
        // Set after Open, since the sample data bring tickets along.
        Account.Wallet.SetClanTickets(0);
        Tap("claim");
        Tap("buy");
        See("You need more clan tickets. Gems from the shop bring some.");
        Assert.Equal(0, Account.Wallet.ClanTickets);
    }

    /// <param name="rank">The player's rank.</param>
    /// <param name="member">The tapped member: an officer in a match, a member who is online, or one who is not.</param>
    /// <param name="expected">The actions that the player can choose.</param>
    [Theory]
    [InlineData("owner", "Bo", "invite profile demote remove")]
    [InlineData("owner", "Juniper", "invite profile promote remove")]
    [InlineData("officer", "Bo", "invite profile remove")]
    [InlineData("officer", "Dot", "profile promote remove")]
    [InlineData("member", "Juniper", "invite profile")]
    [InlineData("owner", "勇敢的小狮子", "profile")]
    public void Ranks_decide_what_members_can_do_with_each_other(string rank, string member, string expected)
    {
        OpenMembers(rank);
        Tap(member);
        // The filter keeps the order of the array, so the expected actions have to be written in
        // that order too.
        Assert.Equal(expected.Split(' '), ((string[])["invite", "profile", "promote", "demote", "remove"]).Where(Shows));
    }

    [Fact]
    public void Another_officer_was_faster()
    {
        OpenMembers(MetagameClanConfig.Owner);
        // The server's state without Juniper is in place before the removal fails, so the popup's
        // reload finds her gone. Reply and list then agree, although the player's own request did
        // nothing.
        var left = ClanSamples.Describe();
        left.Members.Remove(left.Members.Single(static member => member.Name == "Juniper"));
        Answer("metagame.clanHandler.getClan", _ => left.Clone());
        Answer("metagame.clanHandler.removeMember", static _ => throw new RequestException(QuenzaCodes.NotFound));
        Tap("Juniper");
        Tap("remove");
        Tap("Remove");
        See("Somebody beat you to it. Here's how it looks now!");
        Assert.DoesNotContain("Juniper", Texts);
    }

    [Fact]
    public void A_member_who_comes_online_moves_up()
    {
        OpenMembers(MetagameClanConfig.Owner);
        See("5 of 9 here now");
        // Only the status of one member is pushed, so the count must go from 5 to 6 without the
        // clan being loaded again.
        Hear(IClans.MemberStatusUpdated, new ClanMemberStatusPush { PlayerId = "mate7", Status = OnlineStatus.Online });
        Wait(0.1);
        See("6 of 9 here now");
        Assert.StartsWith("Bo", Rows("list")[0], StringComparison.Ordinal);
    }

    [Fact]
    public void The_door_at_home_counts_what_waits_behind_it()
    {
        Open<ClanScreenViewController>();
        var door = new ClanDoor();
        // Opening the clan screen fills the cache that the door reads, so a door made by itself
        // already has 7 pieces of news.
        Assert.Equal((true, 7), (door.IsOpen, door.News));
        Runtime.Get<MetagameClanCache>().ClearClan(kickedFromClan: true);
        Wait(1);
        Runtime.Get<MetagameClanCache>().KickedFromClan = true;
        Account.Player.Data.League = 2;
        Account.Player.Touch();
        Assert.Equal(1, door.News);
    }

    [Fact]
    public void Players_who_lose_their_clan_while_they_shop_can_go_on_shopping()
    {
        Open<ClanScreenViewController>();
        Account.Player.Data.Tutorial = (uint)MetagameTutorialStepType.Complete;
        Tap("gold");
        // The clan disappears while its screen lies beneath the shop. The shop has to stay open,
        // and going back must skip the clan screen, which has nothing left to show.
        Runtime.Get<MetagameClanCache>().ClearClan(kickedFromClan: true);
        Wait(1);
        On<ShopViewController>();
        GoBack();
        Assert.IsNotType<ClanScreenViewController>(Top);
    }

    [Fact]
    public void What_is_bought_in_the_clan_leads_back_there()
    {
        var clan = Open<ClanScreenViewController>();
        Account.Player.Data.Tutorial = (uint)MetagameTutorialStepType.Complete;
        Tap("gold");
        On<ShopViewController>();
        Runtime.Get<ClanPackageNews>().Tell(tickets: 3);
        Wait(1);
        Tap("notice");
        // The notice returns to the clan screen that was already open and makes no second one. The
        // shop is closed on the way, so going back from the clan cannot end there.
        Assert.Same(clan, Top);
        GoBack();
        Assert.IsNotType<ShopViewController>(Top);
    }

    [Fact]
    public void What_is_bought_for_the_clan_leads_there_and_who_has_none_hears_once_what_he_misses()
    {
        Open<ClanScreenViewController>();
        GoBack();
        Open<ShopViewController>(Account);
        var news = Runtime.Get<ClanPackageNews>();
        news.Tell(tickets: 0);
        Wait(1);
        Assert.False(Shows("notice"));
        news.Tell(tickets: 3);
        // Nine seconds are enough for the notice to leave by itself, so the news is told again
        // below to have something to tap.
        Wait(9);
        Assert.False(Shows("notice"));
        news.Tell(tickets: 3);
        Wait(1);
        // The layout can be reviewed only while the notice is on screen, hence before the tap that
        // dismisses it.
        Assert.DoesNotContain(LayoutReview.Run(), static problem => problem.Contains("notice", StringComparison.Ordinal));
        Tap("notice");
        On<ClanScreenViewController>();
        GoBack();

        Runtime.Get<MetagameClanCache>().ClearClan(kickedFromClan: false);
        // League 2 is part of the condition for inviting a player without a clan; back in league
        // 1, further down, the invitation is no longer due.
        Account.Player.Data.League = 2;
        Account.Player.Touch();
        // News about a package that is already gone must not bring up the invitation, nor use up
        // its one showing. The next news brings it, and the one after that leaves the shop alone.
        news.Tell(tickets: 3, isStillThere: false);
        Wait(1);
        On<ShopViewController>();
        news.Tell(tickets: 3);
        Wait(1);
        On<JoinClanLandingPopupViewController>();
        GoBack();
        news.Tell(tickets: 3);
        Wait(1);
        On<ShopViewController>();

        // The popup shows once after a purchase, and once more at home.
        Assert.True(JoinClanLandingPopupViewController.IsDue);
        Account.Player.Data.League = 1;
        Account.Player.Touch();
        Assert.False(JoinClanLandingPopupViewController.IsDue);
    }

    [Fact]
    public void The_back_key_closes_a_members_menu_then_the_list_and_then_the_clan()
    {
        OpenMembers(MetagameClanConfig.Owner);
        Tap("Bo");
        Assert.True(Shows("balloon"));
        GoBack();
        // One press closes just the innermost layer: the balloon goes while the list stays, then
        // the list, then the screen.
        Assert.Equal((false, true), (Shows("balloon"), Shows("list")));
        GoBack();
        Assert.False(Shows("list"));
        On<ClanScreenViewController>();
        GoBack();
        Assert.IsNotType<ClanScreenViewController>(Top);
    }

    private void OpenMembers(string rank)
    {
        Open<ClanScreenViewController>(new SampleChat());
        var clan = ClanSamples.Describe();
        // The player is the member with the id "ann", and Single throws if the sample ever has
        // none or several.
        clan.Members.Single(static member => member.Id == "ann").Rank = rank;
        // Must come after Open, which loads the sample clan, and before the tab is tapped, so that
        // the list is built with the new rank.
        Runtime.Get<MetagameClanCache>().SetClan(ClanSamples.Id, clan);
        Tap("tab");
    }
}
