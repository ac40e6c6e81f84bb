using Backend.Collections;
using Backend.Hosting;
using Game.Account.Collections;
using Game.Account.Rewards;
using Game.Match.Configuration;
using Game.Metagame.Collections;
using Game.Platform.Preferences;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Tests.Collections;

public sealed partial class CollectionPlayTests : BothSidesTest
{
    public CollectionPlayTests()
    {
        Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());
        Config.ConfigAbTests.Defaults["collections_enabled"] = "true";
        Config.ConfigCollections = new ConfigCollections();
    }

    [Dependency] private static partial MetagameLiveOpsCollectionsClient Collections { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    private MetagameCollectionsCache Cache => Caches.CollectionsCache;

    [Fact]
    public void Packs_fill_the_album_whose_chapters_pay_once()
    {
        Login();
        Wait(Collections.GetPlayerAlbums());
        var album = Cache.ActivePlayerAlbum!;
        var (cards, duplicates) = (0, 0);
        while (!album.GetProgress().IsComplete)
        {
            Change(account => RewardRules.Earn(account, [Pack("1"), Pack("3"), Pack("3")], Now));
            var contents = Wait(Collections.OpenPack());
            Assert.Equal([("1", 1u, 2), ("3", 2u, 10)], contents.Select(static content => (content.Pack.Type, content.Pack.Amount, content.Cards.Count + content.Duplicates.Count)));
            foreach (var content in contents)
            {
                RewardRules.Earn(Account, content.GetDuplicatesReadyToBeGiven(), Now);
                (cards, duplicates) = (cards + content.Cards.Count, duplicates + content.Duplicates.Count);
            }

            Agree();
        }

        Assert.Equal((36, 36), (cards, PlayerPreferences.GetCollectionAlbumNews().Values.Sum()));
        Assert.True(duplicates > 0);
        Assert.Empty(Wait(Collections.OpenPack()));
        foreach (var chapter in album.Chapters)
            RewardRules.Earn(Account, Wait(Collections.GetRewardForCompletedMilestone(album.Id, chapter.Index, MilestoneType.Chapter)), Now);

        RewardRules.Earn(Account, Wait(Collections.GetRewardForCompletedMilestone(album.Id, 1, MilestoneType.Album)), Now);
        Agree();
        Assert.DoesNotContain(album.Chapters.Select(static chapter => chapter.Achievement).Append(album.Achievement), static achievement => achievement.CanBeClaimed());
    }

    [Fact]
    public void Players_are_told_the_odds_of_every_pack_that_they_ask_for()
    {
        Login();
        Wait(Collections.GetPackDetails(["2", "77"]));
        Assert.Equal(["77"], Cache.GetUnknownPackIDs(["2", "77"]));
        Assert.All(Cache.GetPackDetails("2")!.Pack.Slots, static slot =>
        {
            Assert.Equal(1, slot.Odds.Sum(static odd => odd.Odd), 6);
            Assert.All(slot.Odds, odd => Assert.Contains(slot.AvailableCards, card => card.Rarity == odd.Rarity));
        });
    }

    protected override AccountServerOptions Configure(AccountServerOptions options) => options with { Plans = [JsonParser.Default.Parse<AlbumPlan>(Assets.LoadText("album"))] };

    private static Reward Pack(string id) => new() { Category = RewardCategory.Pack, Type = id, Amount = 1 };
}
