using System.Globalization;
using Engine.Ui;
using Game.Account;
using Game.Account.AbTests;
using Game.Account.Chests;
using Game.Match.Arena;
using Game.Metagame;
using Game.Platform.Texts;
using Game.Screens.Characters;
using Game.Screens.Chests;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.Widgets;

namespace Game.Screens.Leagues;

/// <summary>The league to explain.</summary>
public sealed record LeagueQuestion(int League);

/// <summary>Explains a league: its gold, the contents of its chests, and the animals and items that can be found there.</summary>
[Screen]
public sealed partial class TrophyRoadLeagueInfoPopupViewController : PopupController<TrophyRoadLeagueInfoPopupView, LeagueQuestion>
{
    private const int ChestKinds = 10;

    /// <summary>The zone of standard matches. It is loaded by name, because loading the ruleset would also load a whole arena.</summary>
    private const string UsualZone = "SurvivalZone";

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial RewardPictures Pictures { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <summary>The league that the player has turned to; none before that.</summary>
    [Bind] public partial int? Turned { get; private set; }

    [Bind] public int League => Turned ?? Model.League;
    [Bind] public string Title => Localize("league_n", League);
    [Bind] public bool HasPrevious => League > 1;
    [Bind] public bool HasNext => League < Config.LeagueConfig.GetTotalLeagueCount();
    [Bind] public bool HasMultiplier => Caches.Account.IsEconomyGroupOne;
    [Bind] public string Multiplier => string.Create(CultureInfo.InvariantCulture, $"x{Config.LeagueConfig.GetLeagueMultiplier(League)}");

    /// <summary>The highest amount of gold for a match.</summary>
    [Bind]
    public string Gold
    {
        get
        {
            var seconds = Assets.Load<RedZoneData>(UsualZone)!.TotalDurationSeconds;
            var isFirstGroup = Caches.Account.IsEconomyGroupOne;
            return $"{(int)Math.Min(Config.BattleConfig.GetMaxGoldPerDayByLeague(League, isFirstGroup), Config.BattleConfig.GetGoldTimeFactor(League, isFirstGroup) * seconds)}";
        }
    }

    [Bind] public IReadOnlyList<LeagueChest> Chests => [.. Enumerable.Range(0, ChestKinds).Select(kind => new LeagueChest($"chest_{kind}", Caches.ChestCache.GetChestPopupInfo($"chest_{kind}", League)))];
    [Bind] public IReadOnlyList<ShownCharacter> Animals => [.. Config.CharacterConfig.GetCharsForLeague(League).Where(animal => Pictures.FindCharacter(animal.Id).Exists()).Select(static animal => new ShownCharacter(animal.Id))];
    [Bind] public IReadOnlyList<LeagueItem> Items => [.. Caches.ItemCache.GetItemsForLeague(League).Select(item => new LeagueItem(item.Key, Caches.ItemCache.IsItemEarlyAccess(item.Key)))];

    [Bind] public string SubtitleKey => Animals.Any(static animal => animal.IsEarlyAccess) || Items.Any(static item => item.IsEarlyAccess) ? "available_this_league_description_with_early_access" : "available_this_league_description";

    private Game.Account.Configuration.MetagameConfigCollection Config => Caches.Account.Config;

    [Handler] private void Previous() => Turn(-1);
    [Handler] private void Next() => Turn(1);

    /// <summary>Opens the shop, which sells animals in early access.</summary>
    [Handler]
    private void GetEarly()
    {
        Close();
        Screens.Open<ShopViewController>().Forget();
    }

    private void Turn(int step) => ViewInstance.Page.Turn(step < 0, () => Turned = Math.Clamp(League + step, 1, Config.LeagueConfig.GetTotalLeagueCount()));

    [Sample] private static void Sample(PlayerAccount account) => CharacterSamples.Furnish(account);
    [Sample] private static LeagueQuestion Sample() => new(3);
}

public sealed partial class TrophyRoadLeagueInfoPopupView : PopupView
{
    [Part] public PageTurn Page { get; private set; } = null!;
}

/// <summary>A type of chest, with the gold that it contains in a league.</summary>
public sealed partial record LeagueChest(string Type, ChestPopupInfo Info)
{
    [Dependency] private static partial RewardPictures Pictures { get; }

    [Bind] public Sprite? Picture => Pictures.Find(Type);
    [Bind] public string Name => Localize(Type);
    [Bind] public string Gold => $"{Info.Coins.Min:N0}–{Info.Coins.Max:N0}";
    [Bind] public IReadOnlyList<ChestChance> Contents => ChestOdds.Summarize(Info);
}

/// <summary>An item that a league unlocks.</summary>
public sealed record LeagueItem([property: Bind] string Key, [property: Bind] bool IsEarlyAccess);
