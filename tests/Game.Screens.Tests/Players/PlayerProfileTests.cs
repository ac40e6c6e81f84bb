using Game.Account.Routes;
using Game.Screens.Characters;
using Game.Screens.Clans;
using Game.Screens.Players;
using Game.Screens.Reports;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Players;

public sealed class PlayerProfileTests : ScreenTest
{
    private const string Profile = "metagame.playerHandler.getMetagamePlayerProfile";
    private const string Ask = "metagame.friendHandler.createFriendRequest";
    private const string Swap = "metagame.playerItemHandler.swapLoadoutItems";

    [Fact]
    public void Somebody_else_can_be_asked_to_be_a_friend_once()
    {
        var asked = new List<string>();
        Open<PlayerProfileViewController>();
        See("半糖奶茶", "6,312", "月光水獭", "Co-leader", "Found: 7 of 44");
        Answer(Ask, args =>
        {
            asked.Add(((CreateFriendRequestArgs)args).RequesteeId);
            return asked.Count == 1 ? throw new RequestException(QuenzaCodes.Conflict) : new DefaultAnswer();
        });
        Tap("befriend");
        Assert.True(CanTap("befriend"));
        Tap("befriend");
        See("Asked");
        Assert.False(CanTap("befriend"));
        Assert.Equal(["5f3a91c2", "5f3a91c2"], asked);
    }

    [Fact]
    public void Who_has_asked_is_accepted()
    {
        Open<PlayerProfileViewController>();
        Account.Get<GetRelationshipsResponse>().Replace(new GetRelationshipsResponse { ReceivedFriendshipRequests = { new FriendProfile { Id = ProfileSamples.Id } } });
        Answer("metagame.friendHandler.acceptFriendRequest", static _ => new FriendAcceptResponse { Requestor = new FriendProfile { Id = ProfileSamples.Id } });
        Wait(0.1);
        Tap("Accept friend");
        See("Friends");
        Assert.False(CanTap("befriend"));
        Assert.Empty(Account.Get<GetRelationshipsResponse>().Data.ReceivedFriendshipRequests);
    }

    [Fact]
    public void A_player_who_is_gone_is_no_reason_to_lose_the_connection()
    {
        Open<PlayerProfileViewController>();
        GoBack();
        Answer(Profile, static _ => throw new RequestException(QuenzaCodes.NotFound));
        Open<PlayerProfileViewController>(Account, "gone");
        See("We can't find this player now");
        Assert.False(Shows("befriend"));
        Answer(Profile, static _ => new GetMetagamePlayerProfileAnswer { Code = QuenzaCodes.Ok, MetagamePlayerProfile = ProfileSamples.Describe() });
        Tap("retry");
        See("半糖奶茶");
    }

    [Fact]
    public void Of_himself_a_player_can_change_the_name_when_its_time_has_come()
    {
        Open<PlayerProfileViewController>();
        GoBack();
        Account.Player.Data.Name = "Ann";
        Account.Player.Data.ChangeNameAvailableAt = (ulong)Now + 91;
        Account.Player.Touch();
        Open<PlayerProfileViewController>(Account, "ann");
        Assert.False(Shows("befriend") || Shows("report"));
        Tap("changeName");
        See("1m 30s");
        Wait(60);
        See("30s");
        Wait(31);
        Account.Player.Data.Name = "Bea";
        Account.Player.Touch();
        Wait(0.1);
        See("Bea");
        Tap("changeName");
        On<NameRequestViewController>();
    }

    [Fact]
    public void Items_are_copied_only_by_who_has_them()
    {
        var swaps = new List<string>();
        Answer(Swap, args =>
        {
            var swap = (SwapLoadoutItemsArgs)args;
            swaps.Add($"{swap.FromItemKey}>{swap.ToItemKey}");
            return new DefaultAnswer { Code = QuenzaCodes.Ok };
        });
        Open<PlayerProfileViewController>();
        Copy("Rhino");
        See("Your animal doesn't have enough slots");
        Copy("Lion");
        See("You're missing some items");
        Copy("Frog");
        See("This animal has no items");
        Copy("Owl");
        Assert.Empty(swaps);

        // The other player's fox carries coffee, cape and vitamins. The player's fox has the first two.
        Copy("Fox");
        See("Now yours carries the same!");
        Assert.Equal([">gummy_vitamins"], swaps);
        Assert.Equal(["coffee_mug", "leaf_cape", "gummy_vitamins"], Account.Loadouts.Data.Loadouts.Single(static loadout => loadout.CharId == "cat").ItemKeys);
        Assert.False(Shows("copy"));
    }

    [Fact]
    public void The_profile_leads_to_the_clan_and_to_a_report()
    {
        Open<PlayerProfileViewController>();
        Tap("clan");
        On<ClanInfoPopupViewController>();
        See("月光水獭", "Members 9/30");
        Assert.False(Shows("join") || Shows("leave"));
        GoBack();

        var reports = new List<CreateReportArgs>();
        Answer("metagame.playerSupportReportHandler.createReport", args =>
        {
            reports.Add((CreateReportArgs)args);
            return reports.Count == 1 ? throw new RequestException(QuenzaCodes.Timeout) : new DefaultAnswer();
        });
        Tap("report");
        Write("description", "   ");
        Tap("serious");
        Assert.False(CanTap("submit"));
        Write("description", "He hides in my house");
        Tap("submit");
        On<ReportCreationPopupViewController>();
        Tap("submit");
        On<PlayerProfileViewController>();
        Assert.Equal(new CreateReportArgs { DefendantId = ProfileSamples.Id, ClaimantMessage = "He hides in my house", Reason = "cheating", Source = "profile" }, reports[1]);

        Account.Get<DataFeatureStatus>().Replace(new DataFeatureStatus());
        Wait(0.1);
        Assert.False(Shows("report"));
    }

    [Fact]
    public void The_best_role_of_a_kind_is_shown_and_unknown_ones_are_not()
    {
        Assert.Equal(PlayerRoleVIP.Gold, PlayerRoles.FindVip(["vip_silver", "juggler", "vip_gold", "content_creator"]));
        Assert.Equal(PlayerRoleVIP.None, PlayerRoles.FindVip(["juggler", "content_creator"]));
        Assert.Equal(PlayerRoleContentCreator.Default, PlayerRoles.FindContentCreator(["vip_silver", "content_creator"]));
        Assert.Equal(PlayerRoleContentCreator.None, PlayerRoles.FindContentCreator([]));
    }

    private long Now => new DateTimeOffset(Runtime.Time.UtcNow).ToUnixTimeSeconds();

    private void Copy(string animal)
    {
        var cell = Runtime.Scenes.FindAll<CollectionCharCell>().First(cell => cell.IsActiveAndEnabled && cell.Title == animal);
        cell.OnClick.Invoke();
        Wait(0.6);
        Assert.Equal(4, Find<SelectedCell>("selected").GetComponentsInChildren<ItemCell>().Length);
        Tap("copy");
        GoBack();
    }
}
