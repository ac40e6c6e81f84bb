using System.Numerics;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Account.Prestige;
using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Guards;
using Game.Match.Items;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Collections;
using Game.Platform.Geometry;
using Protos;

namespace Game.Match.Flow;

/// <remarks>Bots have complete profiles like people, so that players cannot recognise them by their values.</remarks>
public partial class MatchSpawnerServer
{
    private const int MostBotScore = 2500;
    private const int ScoreSpread = 100;
    private const int ScorePerLevel = 138;
    private const int HighestLevel = 17;
    private const int GuardScore = 500;
    internal const string GuardKey = "guard";
    private const string GuardUniqueKey = "guard_unique";

    /// <summary>Most names drawn for a bot. There are some twenty times as many names as bots, so that a free one is found soon.</summary>
    private const int MostDraws = 10;

    private readonly HashSet<string> _botNames = [];

    [Dependency] private partial MetagameCharacterConfig CharacterConfig { get; }
    [Dependency] private partial MetagamePrestigeConfig PrestigeConfig { get; }
    [Dependency] private partial MetagameItemConfig ItemConfig { get; }

    private static BotControllerFactory Minds => new(Core.CurrentRuleset.BotsConfigObject!);

    /// <summary>Adds common guards with weapons that suit the players of the match.</summary>
    public List<SceneObject> SpawnGuards(int quantity, int averageTrophies)
    {
        var guards = new List<SceneObject>();
        for (; quantity > 0; quantity--)
            guards.Add(SpawnGuard(TakeGuardArea(), averageTrophies));

        return guards;
    }

    /// <summary>Adds a common guard to a part of the arena.</summary>
    public SceneObject SpawnGuard(SpawnArea area, int averageTrophies)
    {
        var guard = CreateGuard(GuardKey, area.GetRandomPosition());
        guard.AddComponent<GuardLandingController>().Setup(area);
        Minds.InjectBotController(guard, averageTrophies, _droppableTargetPositions);
        ServerSpawnController.SpawnObject(guard);
        return guard;
    }

    /// <summary>Adds a legendary guard; without a place, at its home.</summary>
    public SceneObject SpawnGuardUnique(Vector3? place)
    {
        var guard = CreateGuard(GuardUniqueKey, place ?? UniqueGuardPosition);
        guard.AddComponent<BotLandingController>();
        Minds.InjectBotController(guard, BotStrategy.Master, _droppableTargetPositions);
        ServerSpawnController.SpawnObject(guard);
        return guard;
    }

    /// <summary>Adds a guard for one of the ruleset's guard teams.</summary>
    public SceneObject SpawnTeamGuard(GuardTeam team, SpawnArea area, Vector3 place)
    {
        var guard = CreateGuard(team.IsLegendary ? GuardUniqueKey : GuardKey, place);
        guard.AddComponent<GuardLandingController>().Setup(area);
        var minds = team.BotConfig.Exists() ? new BotControllerFactory(team.BotConfig) : Minds;
        if (team.OverrideBotStrategy)
            minds.InjectBotController(guard, team.BotStrategy, _droppableTargetPositions);
        else
            minds.InjectBotController(guard, GameCore.MatchReferee!.PlayersCollection.AverageMatchPlayerTrophies(), _droppableTargetPositions);

        ServerSpawnController.SpawnObject(guard);
        return guard;
    }

    /// <summary>Makes a bot that suits the players of the match; null when no bot can play its animal.</summary>
    /// <param name="maxLeague">The highest league from which the animal may come; 0 for any.</param>
    public SceneObject? SpawnBot(int playerTrophies, int charTrophies, int maxLeague, SceneObject? teammate)
    {
        var score = SpreadScore(playerTrophies);
        var charScore = SpreadScore(Math.Min(charTrophies, MostBotScore));
        var team = teammate.Exists() ? teammate.GetComponent<PlayerController>()!.Profile!.TeamId : $"Bot{_random.Next(int.MaxValue):x8}";
        var profile = new PlayerProfile(
            DrawName(), $"BotId_{_random.Next(1_000_000_000)}", DrawAnimal(maxLeague), team, mmr: 1, score: score, charScore: charScore,
            characterLevel: GetBotLevel(charScore), prestigeTitle: PrestigeConfig.GetTitleForScore(charScore));
        return SpawnBot(profile, ChoosePlayerPlace(team, teammate));
    }

    /// <summary>Adds a bot that plays as well as players with its trophies; null when no bot can play its animal.</summary>
    public SceneObject? SpawnBot(PlayerProfile profile, Vector3 place) =>
        Spawn(profile, place, bot => Minds.InjectBotController(bot, profile.Score, _droppableTargetPositions));

    /// <summary>Adds a bot of any animal that stands still.</summary>
    public SceneObject SpawnDummy(PlayerProfile profile, Vector3 place) => Spawn(profile, place, static _ => true)!;

    /// <summary>Adds a bot that the metagame server knows, in place of a bot of the lobby.</summary>
    public SceneObject? SpawnBot(PersistentBot persistent, PlayerProfile replaced)
    {
        var items = persistent.Items is { } brought ? new GameplayAttributesFactory(ItemConfig).ConvertProfileItems(brought) : new PlayerProfileItems();
        var upgrade = persistent.ProfileCharacterUpgrade;
        var profile = new PlayerProfile(
            persistent.Name.Length > 0 ? persistent.Name : replaced.Name, persistent.Id, persistent.CharId, replaced.TeamId, mmr: replaced.CharMMR, score: replaced.Score, charScore: persistent.Score,
            characterLevel: persistent.Level, items: items, skinId: (uint)Math.Max(0, persistent.SkinId), prestigeTitle: persistent.PrestigeTitle,
            loadoutSize: items.Items.Count, characterUpgrade: upgrade,
            activePrimalInstinct: upgrade is { PrimalInstinctUnlocked: true } ? upgrade.AchievedPrimalInstincts?.Keys.FirstOrDefault() : null,
            matchMakerCharScore: persistent.Score);
        var place = TakePlayerPlace(isInner: false);
        return Spawn(profile, place, bot => Minds.InjectBotController(bot, persistent.Strategy, _droppableTargetPositions));
    }

    /// <summary>Gives a bot of the lobby new trophies and a new level.</summary>
    /// <param name="charLevel">The level; -1 for one that suits the trophies.</param>
    public void ResetBotProfile(SceneObject bot, int playerTrophies, int charTrophies, int charLevel)
    {
        var player = bot.GetComponent<PlayerController>()!;
        var profile = player.Profile!;
        profile.Score = SpreadScore(playerTrophies);
        profile.CharScore = SpreadScore(charTrophies);
        profile.PrestigeTitle = PrestigeConfig.GetTitleForScore(profile.CharScore);
        profile.CharacterLevel = charLevel < 0 ? GetBotLevel(profile.CharScore) : Math.Clamp(charLevel + _random.Range(-1, 2), 0, HighestLevel);
        player.RefreshProfile();
        Minds.SetBotProfileConfig(bot, profile.Score, _droppableTargetPositions);
    }

    /// <summary>Draws a name that no other bot has, so that players can tell them apart.</summary>
    private string DrawName()
    {
        var name = BotNames.Draw();
        for (var draws = 1; !_botNames.Add(name) && draws < MostDraws; draws++)
            name = BotNames.Draw();

        return name;
    }

    private SceneObject CreateGuard(string key, Vector3 position)
    {
        var id = $"guard_{_random.Next(1_000_000_000)}";
        var skin = (uint)_random.Next(2);
        var character = GameCore.Config.Find<CharactersConfigObject>()!.GetCharacterByKey(key, skin);
        return Create(new PlayerProfile(character.Exists() ? character.NameKey : key, id, key, id, league: -1, mmr: -1, score: GuardScore, characterLevel: -1, skinId: skin), position, isNpc: true);
    }

    private SceneObject Create(PlayerProfile profile, Vector3 position, bool isNpc)
    {
        var made = _sceneObjectFactory.CreateLobbyPlayer(profile, position);
        var player = made.GetComponent<PlayerController>()!;
        (player.IsBot, player.IsNpc) = (true, isNpc);
        if (!isNpc)
            Belongings.Give(player);

        return made;
    }

    private SceneObject? Spawn(PlayerProfile profile, Vector3 position, Func<SceneObject, bool> giveMind)
    {
        var bot = Create(profile, position, isNpc: false);
        if (!giveMind(bot))
        {
            bot.Destroy();
            return null;
        }

        bot.AddComponent<BotLandingController>();
        ServerSpawnController.SpawnObject(bot);
        return bot;
    }

    private string DrawAnimal(int maxLeague)
    {
        var characters = GameCore.Config.Find<CharactersConfigObject>()!;
        var all = BotControllerFactory.ImplBots.Where(characters.IsEnabled).ToArray();
        var early = maxLeague > 0 ? CharacterConfig.GetCharsForMaxLeague(maxLeague).Select(static character => character.Id).Intersect(all).ToArray() : [];
        return (early.Length > 0 ? early : all).Random(_random) ?? throw new InvalidOperationException("There is no animal that bots can play.");
    }

    private int GetBotLevel(int charTrophies) =>
        Core.RefereeHolder.MatchType == MatchType.TutorialMatch ? 0 : Math.Clamp(_random.Range(-1, 2) + charTrophies / ScorePerLevel, 0, HighestLevel);

    private int SpreadScore(int score) => Math.Max(0, score + _random.Range(-ScoreSpread, ScoreSpread + 1));
}
