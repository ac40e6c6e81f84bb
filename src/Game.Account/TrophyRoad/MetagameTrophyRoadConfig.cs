using Game.Account.Leagues;
using Protos;

namespace Game.Account.TrophyRoad;

/// <summary>The trophy road of each A/B group, and the mastery road of all characters.</summary>
public sealed class MetagameTrophyRoadConfig
{
    public const string MetagameFeatureCategory = "metagame";
    public const string GameModeFeatureCategory = "game_mode";
    public const string EventsFeatureType = "events";
    public const string ClanFeatureType = "clan";
    public const string SagaMapFeatureType = "saga_map";

    /// <summary>The type of a character reward that differs from player to player.</summary>
    public const string Locked = "locked";

    private ConfigTrophyRoad _config = new();
    private MetagameLeagueConfig _leagues = new();
    private int _minEventLeague;
    private string[] _starters = [];

    /// <summary>The trophy road of each A/B group, sorted by trophies.</summary>
    public IReadOnlyDictionary<string, IReadOnlyList<TrophyRoadItem>> Items { get; private set; } = new Dictionary<string, IReadOnlyList<TrophyRoadItem>>();

    /// <summary>The mastery road. It starts with a step at 0 trophies without a reward.</summary>
    public IReadOnlyList<MasteryItem> CharacterItems { get; private set; } = [];

    /// <summary>The features that must be unlocked.</summary>
    public IReadOnlyList<ConfigTrophyRoadFeature> Features => _config.Features;

    /// <summary>The number of the highest league.</summary>
    public int LeagueCount => _leagues.GetTotalLeagueCount();

    /// <summary>The trophies from which players can take part in live events.</summary>
    public int MinEventLeagueTrophies => (int)_leagues.GetConfigForId(_minEventLeague).TrophiesMin;

    public void UpdateConfig(ConfigTrophyRoad? configTrophyRoad, MetagameLeagueConfig leagues, ConfigEvents? events = null)
    {
        (_config, _leagues, _minEventLeague) = (configTrophyRoad ?? new ConfigTrophyRoad(), leagues, (int)(events?.MinPlayerLeague ?? 0));
        Build();
    }

    /// <summary>On the client, sets the starter animals that the player can still win. They stay set when the configuration is updated.</summary>
    public void SetupLockedChars(string second, string third)
    {
        _starters = [second, third];
        Build();
    }

    /// <summary>The number of unclaimed mastery rewards of a character.</summary>
    /// <param name="firstClaimableReward">The first unclaimed reward, else the next one to reach; null at the end of the road.</param>
    public int RewardsToClaim(int playerTrophies, int lastTrophiesClaimed, out MasteryItem? firstClaimableReward)
    {
        var ahead = CharacterItems.Where(item => item.Rewards.Count > 0 && (item.Trophies > lastTrophiesClaimed || item.Trophies > playerTrophies));
        firstClaimableReward = ahead.FirstOrDefault();
        return ahead.TakeWhile(item => item.Trophies <= playerTrophies).Count();
    }

    /// <summary>The trophies of the mastery steps before and after the last claimed one. After the last step, the interval has no end.</summary>
    public (int From, int To) GetTrophiesInterval(int lastTrophiesClaimed)
    {
        for (var i = 1; i < CharacterItems.Count; i++)
        {
            if (CharacterItems[i].Trophies > lastTrophiesClaimed)
                return (CharacterItems[i - 1].Trophies, CharacterItems[i].Trophies);
        }

        return (CharacterItems[^1].Trophies, int.MaxValue);
    }

    /// <summary>The number of mastery steps below a number of trophies, and the number of steps after the next one.</summary>
    public (int Below, int Above) GetMasteryItemCountSplit(int trophiesToSplit)
    {
        var below = CharacterItems.Count(item => item.Trophies < trophiesToSplit);
        return (below, CharacterItems.Count - below - 1);
    }

    /// <summary>The rank of a character: the number of mastery steps that it has reached, including the first one at 0 trophies.</summary>
    public int GetCharacterRank(int trophies) => CharacterItems.Count(item => item.Trophies <= trophies);

    /// <summary>The steps of a road above the start of a league, up to and including the start of the next league.</summary>
    public IReadOnlyList<TrophyRoadItem> GetItemsForLeague(int league, string abGroup)
    {
        var from = _leagues.GetConfigForId(league).TrophiesMin;
        var to = league < LeagueCount ? _leagues.GetConfigForId(league + 1).TrophiesMin : uint.MaxValue;
        return [.. GetItems(abGroup).Where(item => from < item.Trophies && item.Trophies <= to)];
    }

    /// <summary>The step at which a road unlocks a feature; null if it does not.</summary>
    public TrophyRoadItem? GetUnlockedFeatureItem(string featureName, string abGroup) => GetItems(abGroup).FirstOrDefault(item => item.HasUnlockedFeature(featureName));

    /// <summary>The trophy road of an A/B group; empty for an unknown group.</summary>
    public IReadOnlyList<TrophyRoadItem> GetItems(string abGroup) => Items.GetValueOrDefault(abGroup, []);

    /// <summary>True for rewards that the server draws, or that change more than a number.</summary>
    private static bool NeedsServer(Reward reward) => reward.Category is RewardCategory.Character or RewardCategory.Item or RewardCategory.Sticker;

    private void Build()
    {
        Items = _config.Roads.ToDictionary(static road => road.Key, road => BuildRoad(road.Value.Steps));

        var starters = new Starters(_starters);
        CharacterItems =
        [
            new MasteryItem(0, TrophyRoadStepCategory.Default, []),
            .. _config.CharSteps.Select(step =>
            {
                var rewards = starters.Fill(step.Rewards, out var newCharId);
                return new MasteryItem((int)step.Trophies, step.Category, rewards, rewards.Count > 0 && NeedsServer(rewards[^1]), newCharId);
            }),
        ];
    }

    private IReadOnlyList<TrophyRoadItem> BuildRoad(IEnumerable<ConfigTrophyRoadStep> steps)
    {
        var items = new List<TrophyRoadItem>();
        var seen = new HashSet<int>();
        var starters = new Starters(_starters);
        foreach (var step in steps)
        {
            var trophies = (int)step.Trophies;
            var league = _leagues.GetLeagueForScore(trophies);
            var begin = (int)_leagues.GetConfigForId(league).TrophiesMin;
            if (seen.Add(league) && begin != trophies)
                items.Add(new TrophyRoadItem(league, begin, [], IsLeagueReward: true));

            var rewards = starters.Fill(step.Rewards, out var newCharId);
            items.Add(new TrophyRoadItem(league, trophies, rewards, begin == trophies, newCharId.Length > 0 || rewards.Any(NeedsServer), newCharId));
        }

        return [.. items.OrderBy(static item => item.Trophies)];
    }

    /// <summary>Fills in the player's second and third starter animal for the locked characters of a road, in order.</summary>
    private sealed class Starters(string[] starters)
    {
        private int _given;

        public IReadOnlyList<Reward> Fill(IReadOnlyList<Reward> rewards, out string newCharId)
        {
            newCharId = "";
            if (starters.Length == 0 || rewards.All(static reward => reward.Type != Locked))
                return rewards;

            var filled = rewards.Select(static reward => reward.Clone()).ToList();
            foreach (var reward in filled.Where(static reward => reward.Type == Locked))
                newCharId = reward.Type = starters[Math.Min(_given++, starters.Length - 1)];

            return filled;
        }
    }
}
