/*
 * Runs StartupPlan with some or all of its steps replaced by finished tasks, so that each test
 * meets only the work it is about. One test publishes a folder of assets through a local web
 * server and waits until the game's databases contain them. Another lets the test class itself act
 * as an asset catalog that never answers, and checks that the start goes on regardless. The last
 * calls CatchUp and checks that the saga map takes over the state held by the server.
 */
using Engine.Ui;
using Game.Account.SagaMaps;
using Game.Match.Animals;
using Game.Match.Stickers;
using Game.Metagame.Connection;
using Game.Platform.Assets;
using Game.Platform.Texts;
using Game.Screens.Startup;
using Game.Testing;
using Google.Protobuf;
using Protos;
using Player = Game.Metagame.Players.Player;

namespace Game.Screens.Tests.Startup;

[Trait("Starts", "servers")]
public sealed class StartupPlanTests : ScreenTest, IAssetCatalogWrapper
{
    private static readonly Dictionary<string, string> Published = new()
    {
        ["remote-stickers-config.xml"] = """<RemoteStickersConfig remoteStickersKeys="waving"/>""",
        ["waving.xml"] = """<RemoteStickerObject key="wave"><stickerInfo image="@hand" isInAssetCatalog="true"/></RemoteStickerObject>""",
        ["remote-skin-config.xml"] = """<RemoteSkinsConfig remoteSkinsKeys="pirate"/>""",
        ["pirate.xml"] = """<RemoteSkinObject character="Lion"><skinObject id="7" name="skin_lion_1"/></RemoteSkinObject>""",
        ["localization-config.xml"] = """<LocalizationAssetGroup languages="@en"/>""",
        ["en.json"] = """{"vrel_i18n_version": "9.0", "character_lion": "King"}""",
        ["static-images-config.xml"] = """<PictureGroup sprites="@hand"/>""",
        ["hand.svg"] = """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8"><path d="M0 0 H8 V8 Z"/></svg>""",
    };

    [Fact]
    public void What_was_published_since_is_there_when_the_game_begins()
    {
        var folder = Directory.CreateTempSubdirectory("published");
        var source = folder.CreateSubdirectory("sources").CreateSubdirectory("summer");
        foreach (var (file, text) in Published)
            File.WriteAllText(Path.Combine(source.FullName, file), text);

        using var server = new LocalServer { Folder = folder.FullName };
        // The publisher gets the parent folder "sources", in which "summer" is one publication,
        // and writes into the folder that the server hands out.
        Assert.Empty(BundlePublisher.Write(source.Parent!.FullName, folder.FullName));
        Runtime.Set(new EnvironmentData { BundlesUrl = server.Address + "/{1}" });
        // Not awaited, because the frames that Until runs have to go on while the assets arrive.
        Start().Forget();
        var assets = Runtime.Get<AssetDatabase>();
        Until(() => assets.Load<StickersConfigObject>("StickersConfigData")!.StickersByKeyWithSound.GetValueOrDefault("wave")?.Image.Exists() == true);
        Until(() => assets.Load<CharactersConfigObject>("CharactersConfigData")!.CharactersData.Single(static animal => animal.Key == "lion").Skins.Any(static skin => skin.Id == 7));
        Until(() => Localize("character_lion") == "King");
        Until(() => StaticImagesAssetGroupManager.Instance.TryGetCachedImage("hand", out _));
        folder.Delete(recursive: true);
    }

    [Fact]
    public void Nobody_sits_before_the_loading_screen_for_a_web_server_that_says_nothing()
    {
        Runtime.Set<IAssetCatalogWrapper>(this);
        var start = Start();
        // The catalog's task never ends, so the start can only finish by giving up on it: not yet
        // after 2 seconds, but by 5.
        Wait(2);
        Assert.False(start.IsCompleted);
        Wait(3);
        Assert.True(start.IsCompletedSuccessfully);
    }

    [Fact]
    public void What_happened_on_the_saga_map_while_the_line_was_down_shows_once_it_is_back()
    {
        var map = Account.Get<SagaMap>();
        map.Replace(new SagaMap { Id = "1", Missions = { new SagaMapMission { MissionId = "a", Level = 1, TargetScore = 5 } } });
        // A clone, so that the score of 5, which reaches the target, exists only in the server's
        // answer while the local map still has none.
        var truth = map.Data.Clone();
        truth.Missions[0].Score = 5;
        var player = new Player("localhost");
        player.Save("token", "ann");
        Runtime.Set(player);
        Answer("metagame.accountHandler.getSections", _ => new AccountSections { Sections = { [map.Name] = truth.ToByteString() } });
        var plan = new StartupPlan();
        // With each step replaced, the new score cannot come from a step of the plan.
        foreach (var step in plan.Steps)
            plan.Replace(step, static () => Task.CompletedTask);

        plan.CatchUp();
        Wait(1);
        Assert.True(map.Data.HasSomethingToClaim);
    }

    /// <summary>
    /// Nothing completes this source, so whoever awaits the task waits until he gives up by
    /// himself.
    /// </summary>
    Task<IAssetDataGroup?> IAssetCatalogWrapper.LoadAssetGroup(string assetGroupKey, CancellationToken cancellationToken) => new TaskCompletionSource<IAssetDataGroup?>().Task;

    bool IAssetCatalogWrapper.ShouldDownloadAsset(string assetGroupKey) => true;

    /// <summary>
    /// Runs one frame before each look at the condition, and fails after 30 seconds of real time,
    /// not of game time.
    /// </summary>
    private void Until(Func<bool> isSo) => Assert.True(SpinWait.SpinUntil(() => { Frames(1); return isSo(); }, TimeSpan.FromSeconds(30)));

    /// <summary>Runs only the steps for published assets.</summary>
    private Task Start()
    {
        Account.AbTests.Data.Groups["assetcatalog_system"] = "true";
        var plan = new StartupPlan();
        // The names must match those in the plan: a misspelt one excludes nothing, and the step it
        // meant would be replaced by a finished task.
        foreach (var step in plan.Steps.Except(["published assets", "characters", "assets for this player"]))
            plan.Replace(step, static () => Task.CompletedTask);

        return plan.Run(CancellationToken.None);
    }
}
