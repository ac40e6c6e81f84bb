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

/// <summary>Builds and unloads matches, for each role that the program can play in one.</summary>
public sealed partial class MatchFactory(SceneObjectFactory sceneObjectFactory, GameConfig gameConfig)
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial ServerDefines ServerDefines { get; }

    private const string GameplayView = "GameplayView";
    private const string FirstRuleset = "solo";

    /// <summary>How far the match has loaded, for the loading screen.</summary>
    public LoadProgressMap Progress { get; init; } = new();

    private static SceneManager Scenes => Runtime.Current.Scenes;

    /// <summary>Applies the metagame server's configuration of animals, modes, items and rewards.</summary>
    public void Configure(ConfigGameInfo config)
    {
        MatchConfiguration.Take(config);
        gameConfig.Find<CharactersConfigObject>()!.Setup([.. config.ConfigChars.Select(static character => new AllowedCharConfig(character))]);
    }

    /// <summary>On a dedicated server, makes a match that players can connect to before its arena is loaded.</summary>
    public MatchReferee CreateServerMatch(GameNetworkServer server)
    {
        var holders = CreateHolderCollection(MatchType.Server);
        Core.SetupServer(
            gameConfig, CopyServerRuleset(FirstRuleset), sceneObjectFactory, server, holders.MatchRefereeHolder, holders.RedZoneHolder);
        return MatchSpawnerServer.GenerateMatchReferee(sceneObjectFactory);
    }

    /// <summary>Loads the arena of a game mode, admits the players who wait for it, and returns its name.</summary>
    public async Task<string> LoadServerMatch(MatchReferee referee, string gameMode, string gameModeSlotsGroup = "")
    {
        var ruleset = CopyServerRuleset(gameMode);
        ruleset.GameModeSlotsGroup = gameModeSlotsGroup;
        Core.UpdateRuleset(ruleset);
        await LoadArena(ruleset.ArenaSceneName);
        referee.SetupServer(new MatchSpawnerServer(sceneObjectFactory));
        return ruleset.ArenaSceneName;
    }

    /// <summary>On a player's machine, prepares for a match that a remote server hosts.</summary>
    /// <param name="client">The connection to that server.</param>
    /// <param name="gameMode">The name of the game mode.</param>
    /// <param name="type">The type of the match; null for the usual one of the game mode.</param>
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

    /// <summary>Loads the arena that the server has named, and everything that its players see.</summary>
    public async Task LoadClientScene(string sceneName, HolderCollection holders)
    {
        FollowServer(sceneName, holders.MatchRefereeHolder);
        GameCore.LogSceneLoad("Loading Scene Async");
        await LoadArenaToPlay(sceneName);
        // The first frame of an arena takes long. Messages that wait for it would look late, and make all others seem late, too.
        await GameTask.EndOfFrame();
        await GameTask.NextFrame();
    }

    /// <summary>Loads the arena that the server has named, in place of the one that the client expected.</summary>
    public Task ReplaceClientScene(string expected, string sceneName, HolderCollection holders)
    {
        Scenes.UnloadNow(Scenes.Find(expected)!);
        ParticleSystemFactory.Clear();
        sceneObjectFactory.Clear();
        return LoadClientScene(sceneName, holders);
    }

    /// <summary>Whether the game mode has a ruleset.</summary>
    public bool HasRuleset(string gameMode) => gameConfig.GetRulesetCopy(gameMode).Exists();

    /// <summary>The type of a match of this game mode that counts for its players, as matches on servers do.</summary>
    public MatchType FindCountingType(string gameMode) => UsualTypeOf(CopyRuleset(gameMode), isLocal: false);

    /// <summary>Loads in advance what every match needs. Otherwise the frame in which the player starts a match would take long.</summary>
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

        // Enumerating the templates loads them one by one.
        foreach (var _ in sceneObjectFactory.PlayerControllerTemplates)
            await GameTask.Breathe();
    }

    /// <summary>Builds a match that this program both hosts and plays.</summary>
    /// <param name="server">The server that hosts the match.</param>
    /// <param name="client">The client of the local player.</param>
    /// <param name="gameMode">The name of the game mode.</param>
    /// <param name="type">The type of the match, such as a tutorial or a character's trial; null for the usual one.</param>
    /// <param name="character">The character that the player gets in place of the chosen one, unless the ruleset sets another.</param>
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
            // A client that still runs would block the next match.
            client.Stop();
            server.StopServer();
            throw;
        }
    }

    /// <summary>Ends the match that this program hosts and plays itself, if there is one. Players who still lived have lost.</summary>
    /// <returns>A task that ends when the results are stored, or known to be lost. Then the match can be unloaded.</returns>
    /// <remarks>The task needs no frames, so that a program can wait for it while it exits.</remarks>
    public static async Task StopLocalMatch()
    {
        // When the program quits, the match no longer runs, but its results are still to be stored.
        if (!GameCore.IsServer)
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

    /// <summary>Stops measuring the match, so that the numbers of the next screen do not mix with it.</summary>
    public static void EndBenchmark()
    {
        var benchmark = Scenes.FindFirst<ArenaBenchmark>();
        if (benchmark.Exists())
            benchmark.SceneObject.DestroyNow();
    }

    /// <summary>Unloads a match after its connections have ended.</summary>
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
        GameplayHelper.Clear();
    }

    /// <summary>Takes over the ruleset of the server's arena when the client joined with another one.</summary>
    private void FollowServer(string sceneName, MatchRefereeHolder referee)
    {
        if (Core.CurrentRuleset.ArenaSceneName == sceneName)
            return;

        GameCore.LogSceneLoad($"The server plays in {sceneName}, not in {Core.CurrentRuleset.ArenaSceneName} as {Core.CurrentRuleset.RulesetName}");
        var ruleset = gameConfig.GetRuleset(candidate => candidate.ArenaSceneName == sceneName);
        if (!ruleset.Exists())
            return;

        // A copy, because the rules of a match end with it, and the next match may use the same ruleset.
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
        GameCore.LogSceneLoad("Scene Async Loaded");
        new SceneObject(nameof(ArenaBenchmark)).AddComponent<ArenaBenchmark>().Setup(Core.RefereeHolder, sceneName, Core.CurrentRuleset.GameModeType);
        await GameTask.Breathe();
        ParticleSystemFactory.Setup();
        await GameTask.Breathe();
        sceneObjectFactory.LoadRenderObjectPool(PoolSizes());
        await GameTask.Breathe();
        await LoadAnimals();
        await view;

        // The first match on a machine has to build many assets.
        while (Assets.IsMaking)
            await GameTask.NextFrame();

        await DrawPictures();
        sceneObjectFactory.Instantiate(GameplayView);

        // The first layout of the view takes a whole frame by itself.
        await GameTask.NextFrame();
        new SceneObject(nameof(LoadSceneReporterBehaviour)).AddComponent<LoadSceneReporterBehaviour>().Setup(start, sceneName);
    }

    /// <summary>Loads all animals that may appear. Loading one when it comes into view would hold up that frame.</summary>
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

    /// <summary>Whether an animal can appear in the match. The onboarding match loads only its own few, which are known beforehand.</summary>
    private static bool MayCome(CharacterObject character) =>
        !Core.RefereeHolder.MatchType.IsOnboardingMatch() || character.Key == MatchSpawnerServer.GuardKey || Core.CurrentRuleset.BotsConfigObject is { MatchmakingSelectorConfig: var bots } && bots.Exists() && bots.Brings(character.Key);

    /// <summary>Draws the view's pictures in advance. They are drawn when first shown, and all of them at once would hold up that frame.</summary>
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

    /// <summary>On a player's machine, copies the ruleset by which the game mode is played today.</summary>
    /// <remarks>A client that joins a server thereby knows the arena in advance. If it was wrong, it takes over the server's.</remarks>
    private RulesetData CopyRuleset(string gameMode) => CopyRuleset(gameMode, AppDateTime.UtcNow);

    /// <summary>On a dedicated server, copies the ruleset by which the game mode is played today.</summary>
    /// <remarks>Uses the machine's own clock: <see cref="AppDateTime"/> would stand still where no time server can be reached.</remarks>
    private RulesetData CopyServerRuleset(string gameMode) => CopyRuleset(gameMode, Runtime.Current.Time.UtcNow);

    /// <remarks>An unknown game mode gives the usual ruleset, so that the server and its players can go on.</remarks>
    private RulesetData CopyRuleset(string gameMode, DateTime day)
    {
        var ruleset = gameConfig.GetRulesetCopy(gameMode, day);
        if (ruleset.Exists())
            return ruleset;

        ServerLog.LogError("There is no ruleset {gameMode}: {ruleset} takes its place", gameMode, FirstRuleset);
        return gameConfig.GetRulesetCopy(FirstRuleset, day)!;
    }
}
