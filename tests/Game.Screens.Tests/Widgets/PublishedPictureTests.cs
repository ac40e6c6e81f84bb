/*
 * Runs the whole way of published content: BundlePublisher writes bundles into a folder, a
 * LocalServer serves it, and the AssetSystem fetches from there while the game runs. The account's
 * test groups decide whether the content applies, and the managers for static images and game
 * templates load their groups on request. Each test first looks at the state without the content,
 * or prepares it, and then polls with Until for the change. The order matters: write the bundles,
 * start the asset system, wait until its group is known, then ask for the content.
 */
using Engine.Ui;
using Game.Metagame;
using Game.Platform.Assets;
using Game.Screens.Navigation;
using Game.Screens.Tests.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Tests.Widgets;

[Trait("Starts", "servers")]
public sealed class PublishedPictureTests : ScreenTest
{
    private readonly LocalServer _server = new() { Folder = Directory.CreateTempSubdirectory("served").FullName };

    [Fact]
    public void Chests_are_dressed_up_once_their_dress_is_published()
    {
        Assert.Empty(BundlePublisher.Write(ContentFolder.Find("published"), _server.Folder));
        var pictures = Runtime.Get<RewardPictures>();
        // Remembered before anything is fetched, as the published picture has the same name and
        // can only be told apart by being another object.
        var usual = pictures.Find("chest_1");
        Assert.True(usual.Exists());

        Runtime.Get<AssetSystem>().Start(_server.Address + "/{1}").Forget();
        // The groups are assigned only after the bundle is known, so the picture has to change
        // because of the groups alone, with no new start of the asset system.
        Until(() => Runtime.Get<AssetSystem>().FindGroup("newyear") != null);
        foreach (var (key, group) in new Dictionary<string, string> { ["assetcatalog_system"] = "true", ["assetcatalog_crate_events"] = "true", ["asset_group"] = "newyear" })
            Account.AbTests.Data.Groups[key] = group;

        Until(() => pictures.Find("chest_1") != usual);
        Assert.Equal("chest_1", pictures.Find("chest_1")!.Name);
    }

    [Fact]
    public void Some_pictures_of_the_menus_can_be_published()
    {
        var sources = Directory.CreateTempSubdirectory("published");
        File.WriteAllText(Path.Combine(sources.CreateSubdirectory("autumn").FullName, "static-images-config.xml"), """<PictureGroup sprites="@home_sky"/>""");
        File.WriteAllText(Path.Combine(sources.FullName, "autumn", "home_sky.svg"), """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 36"><rect width="64" height="36" fill="#f80"/></svg>""");
        Assert.Empty(BundlePublisher.Write(sources.FullName, _server.Folder));
        // From here on the content can come only from the served folder, since the sources no
        // longer exist.
        sources.Delete(recursive: true);
        Account.AbTests.Data.Groups["assetcatalog_system"] = "true";
        StaticImagesAssetGroupManager.Instance.Initialize(Runtime.Get<MetagameCacheCollection>().RemoteAbTestCache);
        var image = Make<PublishedImage>();
        image.Picture = "home_sky";
        // The picture is named before its bundle has been fetched. The image must stay empty until
        // then and fill itself later, without being told its name again.
        Assert.Null(image.Sprite);

        Runtime.Get<AssetSystem>().Start(_server.Address + "/{1}").Forget();
        Until(() => Runtime.Get<AssetSystem>().FindGroup("static-images-config") != null);
        StaticImagesAssetGroupManager.Instance.LoadAbTestAssetGroup().Forget();
        Until(() => image.GetComponentInChildren<Image>() is { Sprite.Name: "home_sky" });
    }

    [Fact]
    public void It_snows_at_home_once_snow_is_published()
    {
        Assert.Empty(BundlePublisher.Write(ContentFolder.Find("published"), _server.Folder));
        Account.AbTests.Data.Groups["assetcatalog_system"] = "true";
        GameTemplatesAssetGroupManager.Instance.Initialize(Runtime.Get<MetagameCacheCollection>().RemoteAbTestCache);
        // The meadow is made before the snow is available, so the two effects have to join an
        // object that is already there, not just appear in a fresh copy.
        var home = Runtime.Get<AssetDatabase>().Load<SceneObject>("HomeMeadow")!.Instantiate();
        var weather = home.GetComponentInChildren<PublishedEffects>()!.Transform;
        Assert.Empty(weather.Children);

        Runtime.Get<AssetSystem>().Start(_server.Address + "/{1}").Forget();
        Until(() => Runtime.Get<AssetSystem>().FindGroup("game-templates-config") != null);
        GameTemplatesAssetGroupManager.Instance.LoadAbTestAssetGroup().Forget();
        Until(() => weather.Children.Count == 2);
    }

    [Theory]
    [InlineData(false, "WinterStage")]
    [InlineData(true, "SampleStage")]
    public void A_ceremony_plays_in_a_published_scene_unless_that_is_broken(bool isBroken, string expected)
    {
        var sources = Directory.CreateTempSubdirectory("published");
        // The config maps SampleStage to the published WinterStage. The ceremony asks for
        // SampleStage, and the name of the active scene reveals which of the two was loaded.
        File.WriteAllText(Path.Combine(sources.CreateSubdirectory("winter").FullName, "game-templates-config.xml"), """<GameTemplatesConfig scenes="SampleStage: @WinterStage"/>""");
        File.WriteAllText(Path.Combine(sources.FullName, "winter", "WinterStage.xml"), """<Scene><Object name="Snow"/></Scene>""");
        Assert.Empty(BundlePublisher.Write(sources.FullName, _server.Folder));
        sources.Delete(recursive: true);
        Account.AbTests.Data.Groups["assetcatalog_system"] = "true";
        GameTemplatesAssetGroupManager.Instance.Initialize(Runtime.Get<MetagameCacheCollection>().RemoteAbTestCache);
        Runtime.Get<AssetSystem>().Start(_server.Address + "/{1}").Forget();
        Until(() => Runtime.Get<AssetSystem>().FindGroup("game-templates-config") != null);
        GameTemplatesAssetGroupManager.Instance.LoadAbTestAssetGroup().Forget();
        // Opening the ceremony earlier would find no replacement and show SampleStage in the
        // intact case too.
        Until(() => GameTemplatesAssetGroupManager.Instance.FindScene("SampleStage") != null);
        Runtime.Get<SceneWireframe>().PresentRootViewController(new NavigationViewController());
        Runtime.Get<Menus>().GoHome();
        Wait(0.6);
        // The source is replaced only now, after the menus have opened, and wraps the one in use,
        // so that scenes other than WinterStage still load. The ceremony then has to fall back to
        // SampleStage.
        if (isBroken)
            Runtime.Set<ISceneSource>(new BrokenStage(Runtime.Get<ISceneSource>()));

        // After the first time, the scene is no longer in memory.
        for (var time = 1; time <= 2; time++)
        {
            Runtime.Get<Screens>().Open<MenusTests.Celebration>().Forget();
            var celebration = WaitFor<MenusTests.Celebration>();
            Assert.Equal(expected, Runtime.Scenes.Active.Name);
            celebration.DismissAndDestroy();
            // The next round may begin only when the ceremony's scene is no longer the active one,
            // or its check could pass on the scene left from the first round.
            Until(() => Runtime.Scenes.Active.Name != expected);
        }

        Logged.Clear();
    }

    public override void Dispose()
    {
        // The server stops before its folder is deleted, so nothing is still being served from
        // there. The folder goes last, after the base class has ended the game that was fetching
        // from it.
        _server.Dispose();
        base.Dispose();
        Directory.Delete(_server.Folder, recursive: true);
    }

    /// <summary>
    /// Runs one frame before each look at the condition, because the game gets on only through
    /// Frames while the downloads take real time. The limit is 30 seconds of real time, after which
    /// the assertion fails.
    /// </summary>
    private void Until(Func<bool> condition) => Assert.True(SpinWait.SpinUntil(() => { Frames(1); return condition(); }, TimeSpan.FromSeconds(30)));

    private sealed class BrokenStage(ISceneSource others) : ISceneSource
    {
        /// <summary>
        /// The method is not async, so the exception leaves the call itself and not a failed task.
        /// Callers have to guard the call as well as the await.
        /// </summary>
        public Task<IReadOnlyList<SceneObject>?> ReadAsync(string name, IProgress<float> progress) =>
            name == "WinterStage" ? throw new InvalidDataException("It is damaged.") : others.ReadAsync(name, progress);
    }
}
