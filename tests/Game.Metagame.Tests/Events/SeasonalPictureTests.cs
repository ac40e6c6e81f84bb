/*
 * Tests which group of seasonal pictures the asset manager chooses and how it loads that group.
 * The first test follows the group's key while a crate event runs and after the account's caches
 * are removed. The second looks up a picture through a catalog that fails until a group is
 * published. Catalog and Pictures stand in for the download, and Catalog counts the requests,
 * which shows whether a lookup loaded again.
 */
using Engine.Ui;
using Game.Account.Events;
using Game.Metagame.Events;
using Game.Platform.Assets;
using Protos;

namespace Game.Metagame.Tests.Events;

public sealed class SeasonalPictureTests : CacheTest
{
    [Fact]
    public void Pictures_follow_the_events_for_as_long_as_there_is_an_account()
    {
        Account.Get<GetPlayerCrateEventsAnswer>().Replace(new GetPlayerCrateEventsAnswer
        {
            PlayerCrateEvents = { new PlayerCrateEvent { IconAsset = "newyear", StartsAt = (ulong)Now, EndsAt = (ulong)Now + 60 } },
        });
        var groups = new List<string>();
        // The crate event already runs, so "newyear" is the first key reported.
        using var shown = new Reaction<string>(null, MetagameAssetGroupManager.Instance.GetAbTestAssetGroupKey, groups.Add);
        // Without the caches the key falls back to the default. The touch that follows must
        // neither report a third key nor log an error.
        Runtime.Remove(service => service == Caches);
        Account.Get<GetPlayerCrateEventsAnswer>().Touch();
        Assert.Equal(["newyear", SeasonalArtRules.Default], groups);
        Assert.DoesNotContain(Logged, static entry => entry.Type >= LogType.Error);
    }

    [Fact]
    public void Who_begins_with_a_bad_line_sees_the_seasons_pictures_once_it_is_better()
    {
        var catalog = new Catalog();
        Runtime.Set<IAssetCatalogWrapper>(catalog);
        foreach (var (test, group) in new[] { ("assetcatalog_system", "true"), ("assetcatalog_crate_events", "true"), ("asset_group", "newyear") })
            Account.AbTests.Data.Groups[test] = group;

        Assert.Null(MetagameAssetGroupManager.Instance.Find("chest_1"));
        Assert.Null(MetagameAssetGroupManager.Instance.Find("chest_1"));
        catalog.Published = new Pictures();
        // The lookup that starts a load returns null itself, even if the load succeeds; the next
        // one finds the picture.
        Assert.Null(MetagameAssetGroupManager.Instance.Find("chest_1"));
        Assert.Same(Pictures.Chest, MetagameAssetGroupManager.Instance.Find("chest_1"));
        Assert.Same(Pictures.Chest, MetagameAssetGroupManager.Instance.Find("chest_1"));
        // Two failed loads and one good one: a failure is tried again, a loaded group is kept.
        Assert.Equal(3, catalog.Asked);
    }

    private sealed class Catalog : IAssetCatalogWrapper
    {
        public int Asked { get; private set; }
        public IAssetDataGroup? Published { get; set; }

        public Task<IAssetDataGroup?> LoadAssetGroup(string assetGroupKey, CancellationToken cancellationToken = default)
        {
            Asked++;
            // Both tasks are already complete, so the test needs no waiting between lookups.
            return Published.Exists() ? Task.FromResult<IAssetDataGroup?>(Published) : Task.FromException<IAssetDataGroup?>(new IOException("The line is bad."));
        }

        public bool ShouldDownloadAsset(string assetGroupKey) => true;
    }

    private sealed class Pictures : IAssetDataGroup
    {
        public static readonly Sprite Chest = new(null, default, 1);

        /// <summary>
        /// The key is ignored, and a type that Sprite can't be cast to gives null.
        /// </summary>
        public T? GetAsset<T>(object? assetKey = null) where T : class => Chest as T;
    }
}
