/*
 * Exercises how remote stickers, skins and skin-dependent things are loaded into the match
 * configuration, with the test class itself standing in for both the feature switches and the
 * asset catalogue. Each group key has one TaskCompletionSource, created by whoever asks first, so
 * a test can publish a group before or after a manager requests it. The constructor installs the
 * fake catalogue and initializes the sticker manager. Tests then start a load, run frames so that
 * continuations can proceed, and look at the configuration objects.
 */
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Stickers;
using Game.Platform.Assets;
using Game.Platform.RemoteSettings;
using Game.Platform.Sound;
using Game.Platform.Ui;
using Game.Testing;

namespace Game.Match.Tests.Configuration;

public sealed class RemoteAssetTests : RuntimeTest, IAbTestFeatures, IAssetCatalogWrapper
{
    private readonly Dictionary<string, TaskCompletionSource<IAssetDataGroup?>> _groups = [];
    /// <summary>
    /// Keys for which the catalogue answers that a download is needed. It is read at call time, so
    /// a test must fill it before it starts the load.
    /// </summary>
    private readonly List<string> _outdated = [];
    private readonly StickersConfigObject _stickers = new();
    private readonly GameConfig _config;
    /// <summary>
    /// Read on each feature query, so a test can still turn the catalogue off after the constructor
    /// has initialized the manager.
    /// </summary>
    private bool _isOn = true;

    public RemoteAssetTests()
    {
        ContentTypes.Include(typeof(GameConfig).Assembly);
        // The configuration hands out this same sticker object, which lets the tests see in
        // _stickers what a load has added.
        _config = new GameConfig(new MatchBundle { ["StickersConfigData"] = _stickers });
        Runtime.Set<IAssetCatalogWrapper>(this);
        RemoteStickerAssetGroupManager.Instance.Initialize(this);
        Group("remote-stickers-config").SetResult(new RemoteStickersConfig { RemoteStickersKeys = ["wave", "broken", "dance"] });
        // This group fails from the start. The tests that expect a successful load thereby also
        // show that one faulty key neither fails the whole load nor keeps the other stickers out.
        Group("broken").SetException(new IOException("No such group."));
    }

    [Fact]
    public void What_is_here_is_waited_for()
    {
        var loading = RemoteStickerAssetGroupManager.Instance.LoadAbTestAssetGroup(_config);
        Publish("wave");
        Frames(2);
        // The group for dance is still pending, so the load as a whole must be pending too,
        // although wave has arrived.
        Assert.False(loading.IsCompleted);

        Publish("dance");
        Frames(2);
        Assert.True(loading.IsCompletedSuccessfully);
        Assert.Equal(["dance", "wave"], _stickers.StickersByKeyWithSound.Keys.Order());
    }

    [Fact]
    public void Downloads_go_on_alone()
    {
        // Only dance is marked for download, and wave stays unpublished without being marked. The
        // load must nevertheless finish within two frames, with no stickers yet.
        _outdated.Add("dance");
        var loading = RemoteStickerAssetGroupManager.Instance.LoadAbTestAssetGroup(_config);
        Frames(2);
        Assert.True(loading.IsCompletedSuccessfully);
        Assert.Empty(_stickers.StickersByKeyWithSound);

        // The load task has already ended, but a group that arrives later must still reach the
        // same configuration object.
        Publish("dance");
        Frames(2);
        Assert.Equal(SoundType.ButtonOk, _stickers.GetStickerSound("dance"));
    }

    [Fact]
    public void Skins_come_the_same_way()
    {
        var characters = new CharactersConfigObject { CharactersData = [new CharacterObject { Key = "frog", Skins = [new CharacterObjectSkin()] }] };
        // Only skin 0 of the frog is allowed at first. Skin 1 must become available through the
        // remote group alone.
        characters.Setup([new AllowedCharConfig("frog", [0])]);
        RemoteSkinAssetGroupManager.Instance.Initialize(this);
        Group("remote-skin-config").SetResult(new RemoteSkinsConfig { RemoteSkinsKeys = ["pirate"] });
        Group("pirate").SetResult(new RemoteSkinObject { Character = CharacterEnum.Frog, SkinObject = new CharacterObjectSkin { Id = 1 } });
        var loading = RemoteSkinAssetGroupManager.Instance.LoadAbTestAssetGroup(new GameConfig(new MatchBundle { ["CharactersConfigData"] = characters }));
        Frames(2);
        Assert.True(loading.IsCompletedSuccessfully);
        Assert.Equal(1u, characters.GetCharacter("frog", 1)!.Skin.Id);
        Assert.Empty(Logged);
    }

    /// <summary>Skins without published things use those of the other skins.</summary>
    [Fact]
    public void What_animals_lay_and_throw_fits_their_skin()
    {
        var published = Runtime.Get<AssetDatabase>().Open(Path.Combine(ContentFolder.Find("published"), "things-of-skins"), "things");
        Assert.Empty(published.Check());
        var things = DynamicSkinAssetGroupManager.Instance;
        things.Initialize(this);
        // Before the load, skin 1 already gets the object shared by skins without one of their
        // own. The same query gives AxolotlNest once the group is in.
        Assert.Equal("EggLandmineRenderer", things.GetAssetDataById("salamander_nest", 1)!.Name);

        foreach (var key in (string[])["salamander_nest", "echidna_quills"])
            Group(key).SetResult(published.Load<DynamicSkinObjectConfig>(key));

        // A null result means that the catalogue has nothing under the key. The query for
        // elephant_water must then still find WaterGunRenderer.
        foreach (var key in (string[])["elephant_water", "polarbear_snowball"])
            Group(key).SetResult(null);

        things.LoadAbTestAssetGroup().Forget();
        Frames(2);
        Assert.Equal("AxolotlNest", things.GetAssetDataById("salamander_nest", 1)!.Name);
        Assert.Equal("EggLandmineRenderer", things.GetAssetDataById("salamander_nest", 2)!.Name);
        Assert.Equal("CactusBed", things.GetAssetDataById("echidna_quills", 1)!.Name);
        Assert.Equal("WaterGunRenderer", things.GetAssetDataById("elephant_water", 1)!.Name);
    }

    /// <summary>Menus release all assets when the player comes back to them.</summary>
    [Fact]
    public void They_stay_when_nobody_looks_at_them()
    {
        Publish("wave");
        Publish("dance");
        RemoteStickerAssetGroupManager.Instance.LoadAbTestAssetGroup(new GameConfig(new ContentAssets()));
        Frames(2);
        // Clearing the cache drops the database's own hold on the configuration. The first
        // collection queues finalizable objects, the wait lets their finalizers run, and the
        // second collection frees what they kept. The sound of dance survives only if something
        // else still holds the changed configuration.
        Runtime.Get<AssetDatabase>().ClearCache();
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.Equal(SoundType.ButtonOk, Runtime.Get<AssetDatabase>().Load<StickersConfigObject>("StickersConfigData")!.GetStickerSound("dance"));
    }

    [Fact]
    public void Nothing_is_loaded_while_the_catalogue_is_off()
    {
        _isOn = false;
        Publish("wave");
        // The task must be complete on return, before a frame has run. The frames after it show
        // that nothing arrives late either.
        Assert.True(RemoteStickerAssetGroupManager.Instance.LoadAbTestAssetGroup(_config).IsCompletedSuccessfully);
        Frames(2);
        Assert.Empty(_stickers.StickersByKeyWithSound);
    }

    bool IAbTestFeatures.IsAbTestFeatureOn(string key) => _isOn && key == "assetcatalog_system";

    Task<IAssetDataGroup?> IAssetCatalogWrapper.LoadAssetGroup(string assetGroupKey, CancellationToken cancellationToken) => Group(assetGroupKey).Task;

    bool IAssetCatalogWrapper.ShouldDownloadAsset(string assetGroupKey) => _outdated.Contains(assetGroupKey);

    /// <summary>
    /// SetResult throws on a task that is already complete, so a test can publish a key only once.
    /// </summary>
    private void Publish(string key) => Group(key).SetResult(new RemoteStickerObject { Key = key, StickerInfo = new StickerInfo { Sound = SoundType.ButtonOk } });

    /// <summary>
    /// Returns the stored source or stores a new one, so the request and the publication meet on
    /// the same task in either order.
    /// </summary>
    private TaskCompletionSource<IAssetDataGroup?> Group(string key) =>
        _groups.TryGetValue(key, out var group) ? group : _groups[key] = new TaskCompletionSource<IAssetDataGroup?>();
}
