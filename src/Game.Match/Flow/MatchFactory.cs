using Engine.Ui;
using Game.Account.Routes;
using Game.Match.Analytics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Configuration;
using Game.Match.Effects;
using Game.Match.Hosting;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Pools;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Platform.Clock;
using Game.Platform.Loading;
using Game.Platform.Objects;
using Protos;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Match.Flow;

/// <summary>Builds matches, for each role that the program can play in one, and takes them down again.</summary>
public sealed partial class MatchFactory(SceneObjectFactory sceneObjectFactory, GameConfig gameConfig)
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial ServerDefines ServerDefines { get; }

    private const string GameplayView = "GameplayView";
    private const string FirstRuleset = "solo";

    /// <summary>How far the match is that a player waits for.</summary>
    public LoadProgressMap Progress { get; init; } = new();

    private static SceneManager Scenes => Runtime.Current.Scenes;

    /// <summary>Takes over what the metagame server says of animals, modes, items and rewards.</summary>
    public void Configure(ConfigGameInfo config)
    {
        MatchConfiguration.Take(config);
        gameConfig.Find<CharactersConfigObject>()!.Setup([.. config.ConfigChars.Select(static character => new AllowedCharConfig(character))]);
    }

    /// <summary>On a dedicated server, makes a match that players can come to while its arena is still open.</summary>
    public MatchReferee CreateServerMatch(GameNetworkServer server)
    {
        var holders = CreateHolderCollection(MatchType.Server);
        Core.SetupServer(
            gameConfig, CopyRuleset(FirstRuleset), sceneObjectFactory, server, holders.MatchRefereeHolder, holders.RedZoneHolder);
        return MatchSpawnerServer.GenerateMatchReferee(sceneObjectFactory);
    }

    /// <summary>Loads the arena of a game mode, lets the players in who wait for it, and tells its name.</summary>
    public async Task<string> LoadServerMatch(MatchReferee referee, string gameMode, string gameModeSlotsGroup = "")
    {
        var ruleset = CopyRuleset(gameMode);
        ruleset.GameModeSlotsGroup = gameModeSlotsGroup;
        Core.UpdateRuleset(ruleset);
        await LoadArena(ruleset.ArenaSceneName);
        referee.SetupServer(new MatchSpawnerServer(sceneObjectFactory));
        return ruleset.ArenaSceneName;
    }

    /// <summary>On a player's machine, gets ready for what a server elsewhere will send.</summary>
    /// <param name="client">Leads to that server.</param>
    /// <param name="gameMode">What is played.</param>
    /// <param name="type">For what it is played, if not as usual.</param>
    public HolderCollection CreateMultiplayerMatch(GameNetworkClientRemote client, string gameMode, MatchType? type = null)
    {
        var ruleset = CopyRuleset(gameMode);
        var holders = CreateHolderCollection(type ?? UsualTypeOf(ruleset, isLocal: false));
        Runtime.Current.Set(sceneObjectFactory);
        Runtime.Current.Set(holders.MainPlayerHolder);
        Core.SetupClient(
            gameConfig, ruleset, sceneObjectFactory, client, holders.MatchRefereeHolder, holders.RedZoneHolder);
        _ = new MatchSpawnerClient(sceneObjectFactory);
        return holders;
    }

    /// <summary>Loads the arena that the server has named, and all that its players see.</summary>
    public async Task LoadClientScene(string sceneName, HolderCollection holders)
    {
        FollowServer(sceneName, holders.MatchRefereeHolder);
        GameCore.LogSceneLoad("Loading Scene Async");
        await LoadArenaToPlay(sceneName);
        // The first picture of an arena takes long. Messages that wait for it would look late, and make all others seem so.
        await GameTask.EndOfFrame();
        await GameTask.NextFrame();
    }

    /// <summary>Loads the arena that the server has named in place of the one that the player has expected.</summary>
    public Task ReplaceClientScene(string expected, string sceneName, HolderCollection holders)
    {
        Scenes.UnloadNow(Scenes.Find(expected)!);
        ParticleSystemFactory.Clear();
        sceneObjectFactory.Clear();
        return LoadClientScene(sceneName, holders);
    }

    /// <summary>Whether a game mode can be played.</summary>
    public bool HasRuleset(string gameMode) => gameConfig.GetRulesetCopy(gameMode).Exists();

    /// <summary>What a match is that counts for its players, as those on servers do.</summary>
    public MatchType FindCountingType(string gameMode) => UsualTypeOf(CopyRuleset(gameMode), isLocal: false);

    /// <summary>Makes what every match needs, while players are still busy with something else: otherwise the frame in which they ask for one would take long.</summary>
    public async Task Prepare()
    {
        await sceneObjectFactory.Prepare(GameplayView);
        await DrawPictures();
        _ = gameConfig.Find<RulesetsData>();
        foreach (var spawned in Classes.With<SpawnedAttribute>())
        {
            await GameTask.Breathe();
            sceneObjectFactory.GetTemplateFromBundle(spawned.Template);
        }

        // Each is loaded as its turn comes.
        foreach (var _ in sceneObjectFactory.PlayerControllerTemplates)
            await GameTask.Breathe();
    }

    /// <summary>Builds a match that this program hosts and plays itself.</summary>
    /// <param name="server">Hosts it.</param>
    /// <param name="client">Plays it.</param>
    /// <param name="gameMode">What is played.</param>
    /// <param name="type">For what it is played, if not as usual: to learn the game, or to try a character.</param>
    /// <param name="character">Whom the player gets in place of the character of his choice, if the ruleset does not say so.</param>
    public async Task<HolderCollection> CreateLocalMatch(GameNetworkServer server, GameNetworkClientLocal client, string gameMode, MatchType? type = null, string? character = null)
    {
        if (!server.StartServer(ServerDefines.ServerPort, isLocal: true))
            throw new InvalidOperationException("The match cannot be hosted.");

        try
        {
            return await BuildLocalMatch(server, client, gameMode, type, character);
        }
        catch
        {
            // Or it would stand in the way of the next one.
            client.Stop();
            server.StopServer();
            throw;
        }
    }

    /// <summary>Ends a match that this program hosts and plays itself, if there is one. Whoever still lived has lost.</summary>
    /// <returns>Ends when its results are kept, or known to be lost; then it can be unloaded.</returns>
    /// <remarks>No frame has to run for it, so that a program can wait for it as it ends.</remarks>
    public static async Task StopLocalMatch()
    {
        if (!GameCore.Enabled || !GameCore.IsServer)
            return;

        var core = GameCore.Instance!;
        var results = GameCore.MatchReferee.Exists() ? GameCore.MatchReferee.Abandon() : Task.CompletedTask;
        core.Client?.Stop();
        core.Server?.StopServer();
        try
        {
            await results.ConfigureAwait(false);
        }
        catch (RequestException failure)
        {
            Log.Error($"What the match has brought is lost: {failure}");
        }
    }

    /// <summary>Measures no further, so that the screen that follows the match is measured for itself.</summary>
    public static void EndBenchmark()
    {
        var benchmark = Scenes.FindFirst<ArenaBenchmark>();
        if (benchmark.Exists())
            benchmark.SceneObject.DestroyNow();
    }

    /// <summary>Takes a match down after its connections have ended.</summary>
    public void UnloadMatch(string arenaSceneName)
    {
        if (Scenes.Find(arenaSceneName) is { } arena)
            Scenes.UnloadNow(arena);

        ParticleSystemFactory.Clear();
        ServerSpawnController.Clear();
        sceneObjectFactory.Clear();
        GameCore.ShutDown();
        Runtime.Current.Remove<MainPlayerHolder>();
        SceneObjectContainer.Clear();
    }

    /// <summary>Who joined without knowing what is played there plays by the rules of the server's arena from here on.</summary>
    private void FollowServer(string sceneName, MatchRefereeHolder referee)
    {
        if (Core.CurrentRuleset.ArenaSceneName == sceneName)
            return;

        var ruleset = gameConfig.GetRuleset(candidate => candidate.ArenaSceneName == sceneName);
        if (!ruleset.Exists())
            return;

        // The rules of a match end with it, and the next one may be played there, too.
        Core.UpdateRuleset(ruleset.Copy());
        referee.MatchType = UsualTypeOf(ruleset, isLocal: false);
    }

    private async Task<HolderCollection> BuildLocalMatch(GameNetworkServer server, GameNetworkClientLocal client, string gameMode, MatchType? type, string? character)
    {
        client.Connect();
        var ruleset = CopyRuleset(gameMode);
        if (character != null)
            (ruleset.UseCustomMainChar, ruleset.MainCharacterKey) = (true, character);

        var holders = CreateHolderCollection(type ?? UsualTypeOf(ruleset, isLocal: true));
        Runtime.Current.Set(sceneObjectFactory);
        Runtime.Current.Set(holders.MainPlayerHolder);
        Core.SetupLocal(
            gameConfig, sceneObjectFactory, ruleset, server, client, holders.MatchRefereeHolder, holders.RedZoneHolder);
        _ = new MatchSpawnerClient(sceneObjectFactory);
        await LoadArenaToPlay(ruleset.ArenaSceneName);
        var referee = MatchSpawnerServer.GenerateMatchReferee(sceneObjectFactory);
        await GameTask.Breathe();
        referee.SetupServer(new MatchSpawnerServer(sceneObjectFactory));
        await GameTask.Breathe();
        client.Start();
        return holders;
    }

    private async Task LoadArena(string sceneName)
    {
        var loading = Scenes.Load(sceneName);
        Progress.AddLoadProgress(new AsyncOperationsProgress("scene", loading));
        var arena = await loading;
        if (!arena.IsValid)
            throw new InvalidOperationException($"The arena \"{sceneName}\" cannot be loaded.");

        Scenes.SetActive(arena);
    }

    private async Task LoadArenaToPlay(string sceneName)
    {
        var start = Runtime.Current.Options.RealClock.Seconds;
        var view = sceneObjectFactory.Prepare(GameplayView);
        await LoadArena(sceneName);
        new SceneObject(nameof(ArenaBenchmark)).AddComponent<ArenaBenchmark>().Setup(Core.RefereeHolder, sceneName, Core.CurrentRuleset.GameModeType);
        await GameTask.Breathe();
        ParticleSystemFactory.Setup();
        await GameTask.Breathe();
        sceneObjectFactory.LoadRenderObjectPool(PoolSizes());
        await GameTask.Breathe();
        await LoadAnimals();
        await view;

        // The first match on a machine has much to make.
        while (Assets.IsMaking)
            await GameTask.NextFrame();

        await DrawPictures();
        sceneObjectFactory.Instantiate(GameplayView);

        // Its first layout takes long enough by itself.
        await GameTask.NextFrame();
        new SceneObject(nameof(LoadSceneReporterBehaviour)).AddComponent<LoadSceneReporterBehaviour>().Setup(start, sceneName);
    }

    /// <summary>Anybody may come into view, and an animal that is only loaded then would hold up that frame.</summary>
    private async Task LoadAnimals()
    {
        if (Runtime.Current.Options.Headless)
            return;

        var characters = gameConfig.Find<CharactersConfigObject>()!;
        foreach (var character in characters.CharacterObjects.Concat(characters.NpcObjects).Where(MayCome))
        {
            _ = (character.CharIcon, character.Voice);
            foreach (var skin in character.Skins)
            {
                await GameTask.Breathe();
                _ = skin.Renderer;
                if (skin.Model.Exists())
                    skin.Model.Prepare();
            }
        }
    }

    /// <summary>A very first match knows beforehand whom it brings, and nobody waits for all others.</summary>
    private static bool MayCome(CharacterObject character) =>
        !Core.RefereeHolder.MatchType.IsOnboardingMatch() || character.Key == MatchSpawnerServer.GuardKey || Core.CurrentRuleset.BotsConfigObject is { MatchmakingSelectorConfig: var bots } && bots.Exists() && bots.Brings(character.Key);

    /// <summary>Pictures are drawn when they are first shown, and all of them at once would hold up that frame.</summary>
    private async Task DrawPictures()
    {
        foreach (var image in sceneObjectFactory.GetTemplateFromBundle(GameplayView)!.GetComponentsInChildren<Image>())
        {
            await GameTask.Breathe();
            _ = image.Sprite.Exists() ? image.Sprite.Texture : null;
        }

        await GameTask.Breathe();
    }

    private static MatchType UsualTypeOf(RulesetData ruleset, bool isLocal) => ruleset switch
    {
        RulesetDataTDM => isLocal ? MatchType.LocalTeamDeathMatch : MatchType.TeamDeathMatch,
        { LocalConfigData.PlayersPerTeam: > 1 } => isLocal ? MatchType.LocalTeam : MatchType.MultiplayerTeam,
        _ => isLocal ? MatchType.LocalSolo : MatchType.MultiplayerSolo,
    };

    private GamePoolConfig PoolSizes()
    {
        var sizes = gameConfig.Find<AllGamePoolsConfig>()!.GetPoolConfig(Core.RefereeHolder.MatchType);
        return sizes.Exists() ? sizes : new GamePoolConfig();
    }

    private HolderCollection CreateHolderCollection(MatchType matchType) =>
        new(
            new MatchRefereeHolder(matchType),
            new RedZoneHolder(),
            new MainPlayerHolder(new GameInputHolder(), new GameInventoryHolder(), new GameMovementHolder()));

    /// <summary>Players who are sent to a mode that nobody has written rules for play the usual one, and a server goes on.</summary>
    /// <remarks>Whoever joins a server guesses what is played on that day, and follows it where he is wrong.</remarks>
    private RulesetData CopyRuleset(string name)
    {
        var ruleset = gameConfig.GetRulesetCopy(name, AppDateTime.UtcNow);
        if (ruleset.Exists())
            return ruleset;

        ServerLog.LogError("There is no ruleset {gameMode}: {ruleset} takes its place", name, FirstRuleset);
        return gameConfig.GetRulesetCopy(FirstRuleset, AppDateTime.UtcNow)!;
    }
}
