/*
 * Plays the card album through the client's collection calls against a server: packs are earned,
 * opened into the active album, and full chapters and albums pay their rewards. Most tests log in
 * first and then call GetPlayerAlbums, because the cache has no active album to read before that.
 * The account is then altered through Change or Look, and the next client call has to cope with
 * the result. Agree closes the steps after which both sides should hold the same state. Several
 * tests move the time to the end of the album, which is when unclaimed rewards and unopened packs
 * have to find a new place.
 */
using Backend.Collections;
using Backend.Hosting;
using Game.Account;
using Game.Account.Collections;
using Game.Account.Connection;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Match.Configuration;
using Game.Metagame.Collections;
using Game.Metagame.Connection;
using Game.Metagame.Inbox;
using Game.Platform.Preferences;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Tests.Collections;

public sealed partial class CollectionPlayTests : BothSidesTest
{
    public CollectionPlayTests()
    {
        // The local configuration is merged first and its collections section is then replaced by
        // an empty one. In the other order the merge would fill that section again. An empty
        // section has a MinLeague of 0, so a new player gets an album at once.
        Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());
        Config.ConfigAbTests.Defaults["collections_enabled"] = "true";
        Config.ConfigCollections = new ConfigCollections();
    }

    [Dependency] private static partial ILogin Logins { get; }
    [Dependency] private static partial MetagameLiveOpsCollectionsClient Collections { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    private MetagameCollectionsCache Cache => Caches.CollectionsCache;

    [Fact]
    public void Packs_fill_the_album_whose_chapters_pay_once()
    {
        Login();
        Wait(Collections.GetPlayerAlbums());
        // The loop reads its progress from this one reference, so opening packs has to update the
        // cached album in place. If the album were exchanged for a new object, the loop would
        // never end.
        var album = Cache.ActivePlayerAlbum!;
        var (cards, duplicates) = (0, 0);
        while (!album.GetProgress().IsComplete)
        {
            Change(account => RewardRules.Earn(account, [Pack("1"), Pack("3"), Pack("3")], Now));
            var contents = Wait(Collections.OpenPack());
            // Equal packs come back as one entry: the two packs "3" have amount 2 and ten cards
            // together, and pack "1" has two cards. New cards and duplicates are added, since
            // chance decides how the twelve cards of a round are divided.
            Assert.Equal([("1", 1u, 2), ("3", 2u, 10)], contents.Select(static content => (content.Pack.Type, content.Pack.Amount, content.Cards.Count + content.Duplicates.Count)));
            foreach (var content in contents)
            {
                (cards, duplicates) = (cards + content.Cards.Count, duplicates + content.Duplicates.Count);
            }

            Agree();
        }

        var all = album.GetProgress().TotalOfCards;
        // Each card is new just once, so the new cards add up to the album's total. The stored
        // news has the same sum, because nothing in this test looks at the cards.
        Assert.Equal((all, all), (cards, PlayerPreferences.GetCollectionAlbumNews().Values.Sum()));
        Assert.True(duplicates > 0);
        // Without packs, the answer is an empty list and not an error.
        Assert.Empty(Wait(Collections.OpenPack()));
        foreach (var chapter in album.Chapters)
            Wait(Collections.GetRewardForCompletedMilestone(album.Id, chapter.Index, MilestoneType.Chapter));

        Wait(Collections.GetRewardForCompletedMilestone(album.Id, 1, MilestoneType.Album));
        Agree();
        Assert.DoesNotContain(album.Chapters.Select(static chapter => chapter.Achievement).Append(album.Achievement), static achievement => achievement.CanBeClaimed());
    }

    [Fact]
    public void A_pack_that_was_won_before_the_first_album_opens_with_it()
    {
        // With this limit a new player has no album yet, so the pack stays closed and opening
        // gives an empty list.
        Config.ConfigCollections.MinLeague = 4;
        Login();
        Change(account => RewardRules.Earn(account, [Pack("1")], Now));
        Assert.Empty(Wait(Collections.OpenPack()));
        Agree();

        // The league is set through Change and also directly on the client's account. Promote
        // assigns a constant value, so a repetition changes nothing more.
        Change(Promote);
        Promote(Caches.Account);
        // The promotion alone does not count as a query. The pack that was won earlier is listed
        // only after the albums have been fetched.
        Assert.False(Cache.HasBeenQueriedInSession);
        Wait(Collections.GetPlayerAlbums());
        Assert.Single(Cache.PacksToOpen);
        Assert.Single(Wait(Collections.OpenPack()));
        Agree();

        static void Promote(PlayerAccount account)
        {
            account.Player.Data.League = 4;
            account.Player.Touch();
        }
    }

    [Fact]
    public void An_album_that_ends_takes_neither_packs_nor_prizes_along()
    {
        Login();
        Wait(Collections.GetPlayerAlbums());
        var last = Cache.ActivePlayerAlbum!;
        while (!last.Chapters[0].GetProgress().IsComplete)
        {
            Change(account => RewardRules.Earn(account, [Pack("3")], Now));
            Wait(Collections.OpenPack());
        }

        // This pack is still closed when the album ends, and the reward of the full first chapter
        // has not been claimed. The lines below follow both across the change of albums.
        Change(account => RewardRules.Earn(account, [Pack("3")], Now));
        Wait(last.Scheduling.EndDate.Seconds - Now);
        var cards = Assert.Single(Wait(Collections.OpenPack())).Cards.Count;
        Assert.NotEqual(last.Id, Cache.ActivePlayerAlbum!.Id);
        // The new album begins empty, so its stuck cards are exactly those of the pack that was
        // opened late. The news is counted afresh too, without the cards of the last album.
        Assert.Equal(cards, Cache.ActivePlayerAlbum.Chapters.SelectMany(static chapter => chapter.Sets).SelectMany(static set => set.PlayerCards).Count(static card => card.Stuck));
        Assert.Equal(cards, PlayerPreferences.GetCollectionAlbumNews().Values.Sum());
        // The unclaimed chapter reward arrives as the only claim in the mailbox.
        Assert.Contains(last.Chapters[0].Achievement.Reward, Assert.Single(Runtime.Get<AccountMailbox>().Claims).Rewards);
        Agree();
    }

    /// <summary>The second request comes from a second tap, or from another client of the same player.</summary>
    [Fact]
    public void A_full_chapter_pays_once_however_many_ask_for_it()
    {
        Login();
        Wait(Collections.GetPlayerAlbums());
        var album = Cache.ActivePlayerAlbum!;
        // The chapters are marked as achieved without any cards, which is enough for a claim. As
        // the data is edited directly, Touch has to follow, as after the other direct edits in
        // these tests.
        Change(static account =>
        {
            foreach (var chapter in CollectionRules.FindActive(account)!.Chapters)
                chapter.Achievement.Achieved = true;

            account.Get<GetPlayerAlbumsAnswer>().Touch();
        });
        var gems = Account.Wallet.Gems;
        var first = Collections.GetRewardForCompletedMilestone(album.Id, 2, MilestoneType.Chapter);
        // While the first request is pending, a second call gets the same task, so the gems below
        // rise by one reward only.
        Assert.Same(first, Collections.GetRewardForCompletedMilestone(album.Id, 2, MilestoneType.Chapter));
        var paid = Wait(first);
        Assert.Equal(gems + paid.Rewards.Single().Amount, Account.Wallet.Gems);
        Agree();

        // A second connection logs in with the same token and claims directly, past this client's
        // cache. Its index 1 is Chapters[0], since chapters are numbered from 1.
        var (other, claim) = (Connect(), new CollectMilestoneRewardArgs { AlbumId = album.Id, Index = 1, MilestoneType = MilestoneType.Chapter });
        Wait(ILogin.Over(other).Authenticate(new AuthenticatePlayerArgs { AccessToken = Token }));
        Assert.Single(Wait(ICollections.Over(other).CollectMilestoneReward(claim)).Rewards);

        // The other client's login has ended this client's connection.
        var late = Collections.GetRewardForCompletedMilestone(album.Id, 1, MilestoneType.Chapter);
        LogInAgain();
        // The cast selects a Wait that returns although the task has failed, so that the next line
        // can inspect the exception.
        Wait((Task)late);
        Assert.IsType<RequestException>(late.Exception?.InnerException);

        Agree();
        Assert.True(Cache.ActivePlayerAlbum!.Chapters[0].Achievement.Claimed);
    }

    [Fact]
    public void Packs_that_nobody_opened_are_known_to_who_comes_back_and_an_old_album_has_paid_by_then()
    {
        Login();
        Wait(Collections.GetPlayerAlbums());
        // This happens on the server without word to the client, as the empty list of packs below
        // shows.
        Look(account =>
        {
            RewardRules.Earn(account, [Pack("2")], Now);
            CollectionRules.FindActive(account)!.Chapters[1].Achievement.Achieved = true;
            account.Get<GetPlayerAlbumsAnswer>().Touch();
            return true;
        });
        Assert.Empty(Cache.PacksToOpen);
        Wait(Cache.ActivePlayerAlbum!.Scheduling.EndDate.Seconds - Now);
        // Filling the caches with isFirst false stands for a player who comes back. The packs and
        // the claim arrive some frames later, so both are awaited with Until.
        Caches.Fill(Wait(Logins.Authenticate(new AuthenticatePlayerArgs { AccessToken = Token })), isFirst: false);
        Until(() => Cache.PacksToOpen.Count == 1);
        Until(() => Runtime.Get<AccountMailbox>().Claims.Count == 1);
        Assert.Equal("2", Assert.Single(Wait(Collections.OpenPack())).Pack.Type);
        Assert.Empty(Cache.PacksToOpen);
        Agree();
    }

    [Fact]
    public void Packs_that_the_server_has_opened_before_do_not_stay_closed_here()
    {
        Login();
        Wait(Collections.GetPlayerAlbums());
        Change(account => RewardRules.Earn(account, [Pack("3")], Now));
        // The request goes straight to the server, so the client's cache still lists a pack that
        // is already open there.
        Assert.NotEmpty(Wait(ICollections.Over(Runtime.Get<IMetagameClient>()).ProcessPackReward(new DefaultArgs())).Rewards);

        Assert.Empty(Wait(Collections.OpenPack()));
        Agree();
        Assert.Empty(Account.Get<UnopenedPacks>().Data.Packs);
    }

    [Fact]
    public void Rewards_that_a_new_player_only_saw_go_with_the_next_account()
    {
        Login();
        // Only the client's copy earns these rewards. The fetch has to replace them with what the
        // server knows, or the two sides would differ.
        RewardRules.Earn(Account, [Pack("3"), new Reward { Category = RewardCategory.BattlePassPoints, Amount = 5 }], Now);
        Wait(Runtime.Get<AccountRefresh>().Fetch());
        Agree();
    }

    [Fact]
    public void Players_are_told_the_odds_of_every_pack_that_they_ask_for()
    {
        Login();
        // The unknown pack "77" does not make the request fail; it just stays unknown, while the
        // details of "2" are stored.
        Wait(Collections.GetPackDetails(["2", "77"]));
        Assert.Equal(["77"], Cache.GetUnknownPackIDs(["2", "77"]));
        Assert.All(Cache.GetPackDetails("2")!.Pack.Slots, static slot =>
        {
            Assert.Equal(1, slot.Odds.Sum(static odd => odd.Odd), 6);
            // A rarity with odds but without a card of that rarity could be drawn and give
            // nothing.
            Assert.All(slot.Odds, odd => Assert.Contains(slot.AvailableCards, card => card.Rarity == odd.Rarity));
        });
    }

    protected override AccountServerOptions Configure(AccountServerOptions options) => options with { Plans = [JsonParser.Default.Parse<AlbumPlan>(Assets.LoadText("album"))] };

    private static Reward Pack(string id) => new() { Category = RewardCategory.Pack, Type = id, Amount = 1 };
}
