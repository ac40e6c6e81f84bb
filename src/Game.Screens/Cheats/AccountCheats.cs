/*
 * Answers commands of the debug console by asking the account server for rewards, levels, leagues
 * and event progress. The constructor starts listening only if cheats are enabled and the server
 * stack is the test one; otherwise the object stays idle. Handlers call the client directly, open
 * a screen, or go through helpers: Show presents the rewards it gives, Give sends long lists in
 * parts without presenting them, LevelUp unlocks and upgrades animals, and OpenPack chooses a
 * pack. If the app has an unlock mode set, the constructor also starts SetUp, whose requests
 * depend on their order.
 */
using Game.Account.Characters;
using Game.Account.Cheats;
using Game.Account.Collections;
using Game.Match.Hosting;
using Game.Metagame;
using Game.Metagame.Cheats;
using Game.Metagame.Connection;
using Game.Platform.Cheats;
using Game.Screens.Leagues;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Startup;
using Protos;

namespace Game.Screens.Cheats;

/// <summary>Gives testers any reward, if the account server allows cheats.</summary>
[InMenus]
internal sealed partial class AccountCheats : IDisposable
{
    private const string StackWithCheats = "test";

    /// <summary>The most rewards in a request: the server closes the connection if a request is longer than 64 kB.</summary>
    private const int MaxRewardsPerRequest = 500;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial DebugConsole Console { get; }
    [Dependency] private partial MetagameCheatsClient Client { get; }
    [Dependency] private partial AccountRefresh Refresh { get; }
    [Dependency] private partial IAppDelegate App { get; }
    [Dependency] private partial RewardPresentation Presentation { get; }
    [Dependency] private partial ServerDefines Defines { get; }
    [Dependency] private static partial Screens Screens { get; }

    /// <summary>
    /// Stays null when the constructor returns early, hence the null check in Dispose.
    /// </summary>
    private readonly IDisposable? _answers;

    public AccountCheats()
    {
        // Leaving here also keeps the app's unlock mode as it is, since only SetUp resets it.
        if (!Defines.CheatsEnabled || Caches.MetaCache.ServerStack != StackWithCheats)
            return;

        _answers = Console.Listen(this);
        // A constructor can't await, so SetUp carries on by itself after construction, and
        // commands may be answered while its requests are still running.
        if (App.UnlockMode != UnlockMode.None)
            SetUp(App.UnlockMode).Forget();
    }

    /// <summary>
    /// Built anew on each access, so the lists follow the present account and clock. It covers the
    /// ids of all configured animals, whether the player has them or not.
    /// </summary>
    private WantedRewards OfAll => new(Caches.Account, Caches.Clock.Now(), [.. Caches.Account.Config.CharacterConfig.Chars.Select(static character => character.Id)]);
    private WantedRewards OfCurrent => new(Caches.Account, Caches.Clock.Now(), [CurrentCharId]);
    /// <summary>
    /// Read again for each command, so that cheats for the current animal follow the player's
    /// selection.
    /// </summary>
    private string CurrentCharId => Caches.Account.Inventory.Data.SelectedCharId;

    public void Dispose() => _answers?.Dispose();

    [Answers] private async Task GiveMultipleRewards() => await Presentation.Show(await Client.GiveMultipleRewards(), "cheats");
    /// <summary>
    /// Where a command has two overloads, they do the same for the two types of options, so a
    /// change to one belongs in the other as well.
    /// </summary>
    [Answers] private Task SetAdsSegment(AccountOptions options) => Client.SetAdsSegment(options.AdsSegment);
    [Answers] private Task SetAdsSegment(QaOptions options) => Client.SetAdsSegment(options.AdsSegment);
    /// <summary>
    /// SetWatchedAds takes a total, not an increase. The largest int therefore covers a road of any
    /// length, while SkipAdOnRoad has to add one to the cached count: 4 watched ads become 5.
    /// </summary>
    [Answers] private Task CompleteAdsRoad() => Client.SetWatchedAds(int.MaxValue);
    [Answers] private Task ResetAdsRoad() => Client.SetWatchedAds(0);
    [Answers] private Task SkipAdOnRoad() => Client.SetWatchedAds(Caches.AdsCache.AmountOfWatchedAds + 1);
    [Answers] private Task DeleteOfferBundles() => Client.RenewOffers();

    [Answers]
    private Task GiveCurrencies() => Show(
        new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 10_000 },
        new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 1_000 });

    [Answers] private Task GiveBlastPicks() => Show(new Reward { Category = RewardCategory.BlastPick, Amount = 10 });
    [Answers] private Task GiveCharTokens() => Show(WantedRewards.Tokens(CurrentCharId, 100));
    [Answers] private Task GiveMatchChests() => Show([.. from type in (string[])["chest_1", "chest_2", "chest_3"] select new Reward { Category = RewardCategory.Chest, Type = type, Amount = 1 }]);
    [Answers] private Task OpenPack(AccountOptions options) => OpenPack(options.PackID);
    [Answers] private Task OpenPack(QaOptions options) => OpenPack(options.PackID);

    // These cheats give too many rewards to show them one by one.
    [Answers] private Task UnlockAllSkins() => Give(OfAll.Skins);
    [Answers] private Task UnlockAllStickers() => Give(OfAll.Stickers);
    [Answers] private Task UnlockAllPrimalInstincts() => Give(OfAll.PrimalInstincts);
    [Answers] private Task UnlockAllCharactersWithToken(AccountOptions options) => Give(OfAll.CharactersUpTo(options.CharLevel));
    [Answers] private Task UnlockAllCharactersWithToken(QaOptions options) => Give(OfAll.CharactersUpTo(options.CharLevel));
    [Answers] private Task UnlockCurrentCharacterWithTokensToLevel(AccountOptions options) => Give(OfCurrent.CharactersUpTo(options.CharLevel));
    [Answers] private Task UnlockCurrentCharacterWithTokensToLevel(QaOptions options) => Give(OfCurrent.CharactersUpTo(options.CharLevel));
    [Answers] private Task UnlockItemsForAllCharacters(AccountOptions options) => Give(OfAll.ItemsUpTo(options.ItemLevel));
    [Answers] private Task UnlockItemsForAllCharacters(QaOptions options) => Give(OfAll.ItemsUpTo(options.ItemLevel));
    [Answers] private Task UnlockItemsForCurrentCharacter(AccountOptions options) => Give(OfCurrent.ItemsUpTo(options.ItemLevel));
    [Answers] private Task UnlockItemsForCurrentCharacter(QaOptions options) => Give(OfCurrent.ItemsUpTo(options.ItemLevel));

    [Answers] private Task GiveTrophies(AccountOptions options) => Client.GiveTrophies(options.Trophies);
    [Answers] private Task GiveTrophies(QaOptions options) => Client.GiveTrophies(options.Trophies);
    /// <summary>
    /// The options hold the wanted total, but the request takes a difference: a wish for 500 with
    /// 800 cached trophies sends -300.
    /// </summary>
    [Answers] private Task SetTrophyRoadScore(QaOptions options) => Client.GiveTrophies(options.Trophies - Caches.PlayerCache.Trophies);
    [Answers] private Task GoToLeague(AccountOptions options) => Client.GoToLeague(options.League);
    [Answers] private Task GoToLeague(QaOptions options) => Client.GoToLeague(options.League);
    /// <summary>
    /// Only opens the celebration for the chosen number; no request to change the league is sent
    /// here.
    /// </summary>
    [Answers] private Task ShowLeagueCelebration(AccountOptions options) => Screens.Open<LeagueCelebrationViewController>(new NewLeague(options.LeagueCelebrationNumber));

    /// <summary>
    /// The next eight handlers combine two flags of LevelUp: isOnlyCurrent narrows the request to
    /// the current animal, and isComplete lifts the limit to the critical path.
    /// </summary>
    [Answers] private Task LevelUpAllCharactersToLevel(AccountOptions options) => LevelUp(options.CharLevel);
    [Answers] private Task LevelUpAllCharactersToLevel(QaOptions options) => LevelUp(options.CharLevel);
    [Answers] private Task LevelUpCharacterToLevel(AccountOptions options) => LevelUp(options.CharLevel, isOnlyCurrent: true);
    [Answers] private Task LevelUpCharacterToLevel(QaOptions options) => LevelUp(options.CharLevel, isOnlyCurrent: true);
    [Answers] private Task CompleteAllCharactersToLevel(AccountOptions options) => LevelUp(options.CharLevel, isComplete: true);
    [Answers] private Task CompleteAllCharactersToLevel(QaOptions options) => LevelUp(options.CharLevel, isComplete: true);
    [Answers] private Task CompleteCurrentCharacterToLevel(AccountOptions options) => LevelUp(options.CharLevel, isOnlyCurrent: true, isComplete: true);
    [Answers] private Task CompleteCurrentCharacterToLevel(QaOptions options) => LevelUp(options.CharLevel, isOnlyCurrent: true, isComplete: true);
    [Answers] private Task RemoveAllPrimalInstincts() => Client.RemovePrimalInstincts("");
    [Answers] private Task RemovePrimalInstinctsFromCurrentChar() => Client.RemovePrimalInstincts(CurrentCharId);

    [Answers] private Task WinPointsInEvents() => Client.WinPointsInEvents();
    [Answers] private Task MakeRandomPlayersWinEventPoints() => Client.WinPointsInEventsForOthers();
    [Answers] private Task GivePointsToRandomPlayers(AccountOptions options) => Client.GiveTrophiesToOthers(options.Trophies);

    [Answers] private Task SagaMapExpirySagaMap() => Client.ChangeSagaMap(SagaMapCheat.Expire);
    [Answers] private Task SagaMapClearSagaMapProgress() => Client.ChangeSagaMap(SagaMapCheat.ClearMap);
    [Answers] private Task SagaMapClearSagaMapLevelProgress() => Client.ChangeSagaMap(SagaMapCheat.ClearLevel);
    [Answers] private Task SagaMapUnlockAllLevels() => Client.ChangeSagaMap(SagaMapCheat.UnlockLevels);
    [Answers] private Task SagaMapIncreaseMissionScore() => Client.ChangeSagaMap(SagaMapCheat.IncreaseMission);
    [Answers] private Task SagaMapCompleteMission() => Client.ChangeSagaMap(SagaMapCheat.FinishMission);
    /// <summary>
    /// The second attribute lets another command name reach the same cheat.
    /// </summary>
    [Answers, Answers("SagaMapCompleteMissionsSimulatingMatch")] private Task SagaMapCompleteLevel() => Client.ChangeSagaMap(SagaMapCheat.FinishLevel);
    [Answers] private Task SagaMapCompleteAllLevels() => Client.ChangeSagaMap(SagaMapCheat.FinishMap);

    /// <summary>Gives the account what the tester asked for before it had left the tutorial.</summary>
    private async Task SetUp(UnlockMode mode)
    {
        // Reset before the first await, so that the mode is used once: another instance created
        // meanwhile doesn't start the same setup, and a failed request doesn't bring the mode
        // back.
        App.UnlockMode = UnlockMode.None;
        var (leagues, levels) = (Caches.Account.Config.LeagueConfig.GetTotalLeagueCount(), Caches.Account.Config.CharacterUpgradeConfig.MaxLevel);
        // MidLevel halves the number of leagues and rounds down, so 15 leagues give 7. Modes
        // without a case of their own go to the last league.
        await Client.GoToLeague(mode switch
        {
            UnlockMode.Lvl1Solo => 1,
            UnlockMode.Lvl1Team => 2,
            UnlockMode.MidLevel => leagues / 2,
            _ => leagues,
        });
        // These two modes raise only the current animal and stay on the critical path. With a
        // maximum level of 11, MidLevel asks for level 5 and HighLevel for 11.
        if (mode is UnlockMode.MidLevel or UnlockMode.HighLevel)
            await LevelUp(mode == UnlockMode.MidLevel ? levels / 2 : levels, isOnlyCurrent: true);

        if (mode != UnlockMode.UnlockFull)
            return;

        // The animals come first and are awaited, so that the account fetched next can reflect
        // them.
        await LevelUp(levels, isComplete: true);
        // OfAll reads the cached account, so the fetch has to finish before the lists below are
        // built, or they would rest on the state from before the unlocking.
        await Refresh.Fetch();
        // Joins the three lists into one, which Give then cuts into requests of permitted size,
        // regardless of where one kind of reward ends.
        await Give([.. OfAll.Skins, .. OfAll.Stickers, .. OfAll.PrimalInstincts]);
    }

    /// <summary>
    /// OnlyCriticalPath is the opposite of isComplete, so a call without flags covers all animals
    /// but just their critical path.
    /// </summary>
    private Task LevelUp(int level, bool isOnlyCurrent = false, bool isComplete = false) =>
        Client.UnlockCharacters(new UnlockCharactersCheatArgs { DoUpgrade = true, OnlyCriticalPath = !isComplete, OnlyCurrentChar = isOnlyCurrent, Level = (uint)level });

    /// <param name="id">The number of a pack; for any other text, the first pack of the album is opened.</param>
    private Task OpenPack(string id)
    {
        // Ids are turned into text to compare them with the option: with packs 7 and 8, "8" opens
        // pack 8 and "abc" opens pack 7. Without an active album the array is empty, and the
        // command ends without a request.
        var packs = CollectionRules.FindActive(Caches.Account)?.Packs.Select(static pack => $"{pack.Id}").ToArray() ?? [];
        return packs.Length == 0 ? Task.CompletedTask : Show(new Reward { Category = RewardCategory.Pack, Type = packs.Contains(id) ? id : packs[0], Amount = 1 });
    }

    /// <summary>
    /// The array fixes the list before the first request, so changes to the account while sending
    /// can't alter it. Parts go out one after another, and an exception in one stops the rest. For
    /// example, 1,200 rewards make requests of 500, 500 and 200, and an empty list makes none.
    /// </summary>
    private async Task Give(IEnumerable<Reward> wanted)
    {
        foreach (var part in wanted.ToArray().Chunk(MaxRewardsPerRequest))
            await Client.GiveRewards(part);
    }

    /// <summary>
    /// Sends everything in a single request without splitting it, so callers must keep within
    /// MaxRewardsPerRequest. What is presented is the client's answer, not the list that was asked
    /// for.
    /// </summary>
    private async Task Show(params Reward[] wanted) => await Presentation.Show(await Client.GiveRewards(wanted), "cheats");
}
