/*
 * Simulates one player against an account server, to measure how an economy develops over many
 * matches. Play logs in, then alternates a made-up match with Tidy, which repeats collecting,
 * opening, upgrading and buying until nothing more happens, and then tries one purchase with real
 * money. Deeds are methods that look at the account and either start one handler call, returned as
 * a task, or return null when there is nothing to do. Work on the account runs inside server
 * transactions, which find it by the player id from the last login, so Play must come before
 * EndDay and TellNews. These two report progress and share the activity counters that both reset.
 */
using Backend.BattlePass;
using Backend.Characters;
using Backend.Chests;
using Backend.Collections;
using Backend.Events;
using Backend.Hosting;
using Backend.Matches;
using Backend.Missions;
using Backend.PiggyBank;
using Backend.SagaMaps;
using Backend.Shop;
using Backend.Subscriptions;
using Backend.TrophyRoad;
using Game.Account;
using Game.Account.BattlePass;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Account.Collections;
using Game.Account.Connection;
using Game.Account.Events;
using Game.Account.Missions;
using Game.Account.PiggyBank;
using Game.Account.Rewards;
using Game.Account.SagaMaps;
using Game.Account.Shop;
using Game.Account.Subscriptions;
using Game.Account.TrophyRoad;
using Game.Account.Tutorials;
using Protos;
using EventHandler = Backend.Events.EventHandler;

namespace Benchmarks.Account;

/// <summary>A simulated player who plays with average skill, collects all rewards, and spends everything usefully.</summary>
/// <param name="store">Receives the player's real money.</param>
internal sealed class EconomyPlayer(AccountServer server, StandInStore store, int seed) : IAsyncDisposable
{
    private const string Mode = "solo";
    private const int Places = 20;
    private const int TeamSize = 3;
    /// <summary>
    /// Seconds that a match lasts for the last place; the winner plays for LongestMatch, and Fight
    /// spreads the other places evenly between them.
    /// </summary>
    private const int ShortestMatch = 45;
    private const int LongestMatch = 260;

    /// <summary>The trophies after which rivals are about as good as the player; smaller numbers make them improve faster.</summary>
    private const double TrophiesOfEqualRivals = 600;

    /// <summary>
    /// In seconds, the unit of Visit.Now as this class uses it.
    /// </summary>
    private const int Day = 24 * 60 * 60;

    /// <summary>The maximum number of actions between two matches. More of them mean an endless loop.</summary>
    private const int MostDeeds = 2000;

    /// <summary>The number of levels by which an animal may be weaker than the best one and still play matches.</summary>
    private const int LevelsBelowBest = 2;

    /// <summary>Real money that the player saves for the next week of the premium pass.</summary>
    private const int YuanForPass = 12;

    /// <summary>
    /// Prices are whole cents while Yuan is a fraction of yuan, so each comparison and deduction
    /// must convert with this factor.
    /// </summary>
    private const int CentsPerYuan = 100;

    /// <summary>Gold that the player saves for the next upgrade, and gems for a new animal.</summary>
    private static readonly ShopCurrency Savings = new(Gold: 100, Gems: 120);

    /// <summary>
    /// The order matters only between equal prices, because Choose takes the cheapest affordable
    /// offer of all these bundles.
    /// </summary>
    private static readonly string[] BundlesForMoney = [OfferBundles.League, OfferBundles.Huge, OfferBundles.Scheduled, OfferBundles.SpecialAccess];

    /// <summary>
    /// Seeded, so that the same sequence of draws gives the same matches. An additional draw
    /// anywhere in Fight shifts the results of everything after it.
    /// </summary>
    private readonly Random _chance = new(seed);
    /// <summary>
    /// Stays null until the first Play, and is then reused by later calls.
    /// </summary>
    private ClientConnection? _connection;
    /// <summary>
    /// The answer to the latest login. Its token goes into the next login, and its player id finds
    /// the account in each transaction.
    /// </summary>
    private AuthenticatePlayerAnswer _welcome = new();
    /// <summary>
    /// Names that EndDay has already reported. It is never cleared, so something that disappears
    /// and comes back is not news again.
    /// </summary>
    private readonly HashSet<string> _known = [];
    /// <summary>
    /// Upgrades since the last EndDay or TellNews. Both methods reset this and the number of opened
    /// chests, so whichever runs first takes the counts and the other one starts from zero.
    /// </summary>
    private int _upgrades;
    private int _opened;
    /// <summary>
    /// What TellNews saw at its previous call. EndDay doesn't touch it.
    /// </summary>
    private EconomyState _last = new();

    /// <summary>The real money that the player can still spend, in yuan.</summary>
    public double Yuan { get; set; }

    /// <summary>Plays some matches, and handles rewards and purchases before and after each.</summary>
    public async Task Play(int matches)
    {
        // Only the connection is kept between calls; the login below is repeated by each Play.
        _connection ??= await Connect();
        _welcome = await ILogin.Over(_connection).Authenticate(new AuthenticatePlayerArgs
        {
            AccessToken = _welcome.Token,
            SyncPlayer = new SyncPlayerArgs { SelectedCharId = TutorialConstants.InitialCharacters[0], Trophies = 2 * TutorialConstants.TrophiesReward },
        });
        await Do(static visit => new OfferHandler(visit).GetOfferBundle(new DefaultArgs()));
        // Uses up what has accumulated since the last session, so that the first match is already
        // played with the upgraded animals.
        await Tidy();
        for (; matches > 0; matches--)
        {
            // Must precede Fight, which plays with whatever animal is selected and counts only the
            // missions that are open at that moment.
            await Do(ChooseAnimal);
            await Do(Fight);
            await Tidy();
        }
    }

    /// <summary>Returns the state at the end of the day, and resets the counters of activity.</summary>
    public Task<EconomyDay> EndDay() => server.Do(transaction =>
    {
        var account = transaction.Find(_welcome.DataPlayer.Id)!.Account;
        var player = account.Player.Data;
        // Stored levels start at 0 and reported ones at 1: stored levels 0 and 3 become 1 and 4,
        // with a maximum of 4 and a sum of 5. The maximum needs at least one unlocked animal, or
        // else it throws.
        var levels = account.Inventory.Data.Characters.Where(static character => character.IsUnlocked).Select(static character => (int)character.Level + 1).ToArray();
        var waiting = ChestRules.GetMatchChests(account).Count(static chest => !chest.IsNull);
        var map = SagaMapRules.Find(account);
        var day = new EconomyDay((int)player.Trophies, (int)player.League, levels.Length, levels.Max(), levels.Sum(), account.Items.Data.Items.Sum(static item => (int)item.Level), account.Wallet.Gold, account.Wallet.Gems, _upgrades, _opened, waiting, CollectionRules.FindActive(account)?.GetProgress().TotalOfStuckCards ?? 0, map?.Id ?? "", map is { Completed: true });
        (_upgrades, _opened) = (0, 0);
        // Add returns true only for names that are not yet in the set, so filtering also records
        // them. The spread runs the filter right here, while the transaction is open. The first
        // call reports everything that the player has.
        return day with { News = [.. ListThings(account).Where(_known.Add)] };
    });

    /// <summary>Everything that motivates a player to return, by unique names that begin with their kind.</summary>
    private static IEnumerable<string> ListThings(PlayerAccount account) =>
    [
        $"league {account.Player.Data.League}",
        .. account.Inventory.Data.Characters.Where(static character => character.IsUnlocked).Select(static character => $"animal {character.Id}"),
        .. account.Inventory.Data.Characters.SelectMany(static character => character.Skins.Select(skin => $"skin {character.Id} {skin}")),
        .. account.Events.Data.Events.Select(static evt => $"event {evt.Type} {evt.Group} {evt.Pack} {string.Join(' ', evt.GroupArguments)}"),
    ];

    /// <summary>Returns everything that is new since the last call.</summary>
    public async Task<IReadOnlyList<string>> TellNews()
    {
        // The old state is compared with a fresh one, which is a separate record and can therefore
        // be used after the transaction has ended.
        var (last, now) = (_last, await server.Do(transaction => EconomyState.Of(transaction.Find(_welcome.DataPlayer.Id)!.Account)));
        _last = now;
        // Unchanged entries become empty strings and are dropped at the end. On the first call the
        // old state is all zeros: the league and the best level are left out, because they are no
        // progress yet, but animals, features and counts appear in full.
        string[] news =
        [
            now.League > last.League && last.League > 0 ? $"league {now.League}" : "",
            .. now.Features.Except(last.Features),
            .. now.Animals.Except(last.Animals),
            Count(now.Won - last.Won, "chest won", "chests won"),
            Count(_opened, "chest opened", "chests opened"),
            now.BestLevel > last.BestLevel && last.BestLevel > 0 ? $"level {now.BestLevel}" : "",
            Count(_upgrades, "upgrade", "upgrades"),
            Count(now.Steps - last.Steps, "step of the trophy road", "steps of the trophy road"),
            Count(now.Tiers - last.Tiers, "tier of the battle pass", "tiers of the battle pass"),
            Count(now.Missions - last.Missions, "mission", "missions"),
        ];
        (_upgrades, _opened) = (0, 0);
        return [.. news.Where(static item => item.Length > 0)];

        // Turns 3 into "3 missions", 1 into "a mission", and 0 into nothing. Negative differences
        // also vanish, for example when the claimed missions fall from 5 to 2 because the list was
        // replaced.
        static string Count(int count, string one, string many) => count <= 0 ? "" : count == 1 ? $"a {one}" : $"{count} {many}";
    }

    /// <summary>
    /// Without any Play there is no connection, and the default value is an already completed task.
    /// </summary>
    public ValueTask DisposeAsync() => _connection?.DisposeAsync() ?? default;

    /// <summary>
    /// Joins client and server through the two ends of a stream pair. The server receives its end
    /// before the client opens the other one.
    /// </summary>
    private async Task<ClientConnection> Connect()
    {
        var (client, stream) = DuplexStream.CreatePair();
        server.Accept(stream);
        return await ClientConnection.Open(client);
    }

    /// <summary>
    /// Runs one deed in its own transaction. The result is false if the deed returned null, that
    /// is, had nothing to do. An error of the handler is thrown inside the transaction and reaches
    /// the caller.
    /// </summary>
    private Task<bool> Do(Func<Visit, Task?> deed) => server.Do(transaction => deed(new Visit(transaction, transaction.Find(_welcome.DataPlayer.Id)!)) is { } done && IsDone(done));

    /// <summary>Whether an action was successful. Handlers always complete at once here, and a refusal is an error of this simulation.</summary>
    private static bool IsDone(Task deed)
    {
        // GetResult rethrows the handler's own exception instead of wrapping it in an
        // AggregateException.
        deed.GetAwaiter().GetResult();
        return true;
    }

    /// <summary>The open missions on the selected level of the saga map.</summary>
    private static IEnumerable<SagaMapMission> FindMissions(PlayerAccount account) =>
        SagaMapRules.Find(account) is { } map ? map.GetMissions(map.SelectedLevel).Where(static mission => !mission.IsDone) : [];

    /// <summary>Collects rewards on the saga map, and selects the next level.</summary>
    private static Task? Journey(Visit visit)
    {
        // Does at most one step per call, in a fixed order: renew the map, collect old rewards,
        // then level rewards, then the top reward, and only then move on. Tidy calls it again for
        // the next step.
        var (account, handler) = (visit.Account, new SagaMapHandler(visit));
        if (!FeatureRules.IsUnlocked(account, MetagameTrophyRoadConfig.SagaMapFeatureType))
            return null;

        // Has to come before the lookup below, which takes for granted that a map exists.
        if (SagaMapRules.IsExpired(account, visit.Now))
            return handler.GetSagaMap();

        var map = SagaMapRules.Find(account)!;
        if (map.HasUnclaimedRewardsFromPreviousSagaMap)
            return handler.ClaimExpiredSagaMapRewards(new SagaMapClaimExpiredRewardsArgs { SagaMapId = map.Id });

        if (map.Levels.FirstOrDefault(level => map.HasRewardsToClaim(level.Level)) is { } ready)
            return handler.ClaimLevelReward(new SagaMapClaimLevelRewardArgs { SagaMapId = map.Id, Level = ready.Level });

        if (map.ReadyToClaimTopReward)
            return handler.ClaimTopReward(new SagaMapClaimTopRewardArgs { SagaMapId = map.Id });

        // Moves on only from a completed level, to the first one that is unlocked but not claimed.
        // If there is none, null tells Tidy that the journey rests.
        return map.GetState(map.SelectedLevel) == SagaMapLevelStateEnum.Completed && map.Levels.FirstOrDefault(static level => level is { Unlocked: true, Claimed: false }) is { } next
            ? handler.SelectLevel(new SagaMapSelectLevelArgs { SagaMapId = map.Id, SelectedLevel = next.Level })
            : null;
    }

    /// <summary>Selects an animal that a mission needs, or else the good animal with the fewest trophies, which can win the most.</summary>
    private static Task? ChooseAnimal(Visit visit)
    {
        // A mission may name an animal in "param1". The first one that the player owns wins,
        // regardless of its level; missions for animals that the player lacks have no influence.
        if (FindMissions(visit.Account).Select(static mission => mission.Arguments.TryGetValue("param1", out var wanted) ? wanted : "").FirstOrDefault(wanted => CharacterRules.Has(visit.Account, wanted)) is { } character)
        {
            CharacterRules.Select(visit.Account, character);
            return Task.CompletedTask;
        }

        // Few trophies suggest much room to win. There is a minimum only if at least one animal is
        // unlocked.
        CharacterRules.Select(visit.Account, FindGoodAnimals(visit.Account).MinBy(static character => character.Trophies)!.Id);
        return Task.CompletedTask;
    }

    /// <summary>
    /// Makes up the result of a match instead of playing it. The match parts first fill the profile
    /// in Enter, the result is computed from that profile and chance, and the parts then process it
    /// in Leave.
    /// </summary>
    private Task? Fight(Visit visit)
    {
        var (account, profile) = (visit.Account, new GetPlayerProfileAnswer());
        var mode = account.Config.GameModeConfig.GetGameMode(Mode, group: null)!;
        foreach (var part in Parts<IMatchPart>.Make(visit))
            part.Enter(profile, mode);

        // The first rivals are weaker than the player; later ones are equally good.
        var trophies = (int)account.Player.Data.Trophies;
        // A higher exponent pushes the draw towards 0 and so towards the first place. With a draw
        // of 0.5, 0 trophies give the exponent 2 and place 1 + (int)5.0 = 6; 600 trophies give 1.5
        // and place 8; with very many trophies it approaches 1 and place 11. The draw is below 1,
        // so the place stays within 1 to 20.
        var place = 1 + (int)(Places * Math.Pow(_chance.NextDouble(), 1 + TrophiesOfEqualRivals / (TrophiesOfEqualRivals + trophies)));
        // Better places survive longer: place 1 gives 260 seconds, place 6 gives 45 + 215 * 14 /
        // 19 = 203, and place 20 gives 45. Multiplying before the integer division is essential,
        // as the fraction alone would be 0 for all but the winner.
        var seconds = ShortestMatch + (LongestMatch - ShortestMatch) * (Places - place) / (Places - 1);
        var rewards = account.Config.GameModeConfig.GetMatchRewards(mode);
        // Reads the number of matches from the profile, so the parts must have entered before.
        var units = rewards.GetChestPoints(place, profile.MatchesPlayed, mvpValue: 0, out _);
        // A negative threshold in the profile means that no chest can be won. The team size
        // depends on the missions, so that one for team play can progress. The random number tells
        // apart matches that end in the same second.
        var result = new PlayerExitArgs
        {
            PlayerID = account.Player.Data.Id,
            Char = account.Inventory.Data.SelectedCharId,
            MatchID = $"{visit.Now} {_chance.Next()}",
            RankPosition = place,
            TeamSize = FindMissions(account).Any(static mission => mission.Type == MetagameMissionsType.PlayTeamMode) ? TeamSize : 1,
            ScoreDelta = rewards.GetDeltaTrophies(place, trophies),
            ChestUnits = units,
            ReceiveChest = profile.ChestUnitsToWinReward >= 0 && units >= profile.ChestUnitsToWinReward,
            GoldReceived = (int)Math.Min(profile.GoldTimeFactor * seconds, profile.MaxGoldToWin),
            MilesRan = seconds * 3,
            MedkitsUsed = _chance.Next(3),
        };
        // The upper bound of Next is exclusive: the winner gets 0 to 4 kills, place 16 gets 0 or
        // 1, and places from 17 on get none.
        for (var kills = _chance.Next(1 + (Places - place) / 4); kills > 0; kills--)
            result.Kills.Add(new PlayerStatsKill { OtherCharID = _chance.Next(4) == 0 ? "guard" : "cat", Biome = _chance.Next(3) == 0 ? "bush" : "", OtherOnRedzone = _chance.Next(5) == 0 });

        foreach (var part in Parts<IMatchPart>.Make(visit))
            part.Leave(result);

        return Task.CompletedTask;
    }

    /// <summary>Does everything possible at home, until nothing is left that the player can afford.</summary>
    private async Task Tidy()
    {
        // A purchase with real money may deliver something to open, claim or spend, so everything
        // is tidied again after each one. The loop ends when Pay buys nothing.
        do
            await server.Do(transaction => Tidy(new Visit(transaction, transaction.Find(_welcome.DataPlayer.Id)!)));
        while (await Pay());
    }

    /// <summary>
    /// Returns the number of deeds done. All of them share one visit and one transaction, so each
    /// deed sees the effects of those before it.
    /// </summary>
    private int Tidy(Visit visit)
    {
        // The order is a priority, because the search restarts at Fetch after each success.
        // Rewards are therefore collected before anything is spent, and upgrades get the gold
        // before deals and the shop do.
        Func<Visit, Task?>[] deeds = [Fetch, Journey, OpenChest, UnlockChest, Upgrade, Buy, BuyFromShop];
        for (var count = 0; count < MostDeeds; count++)
        {
            // Any stops at the first deed that does something, so one round performs one deed. A
            // round without any is the normal end.
            if (!deeds.Any(deed => deed(visit) is { } done && IsDone(done)))
                return count;
        }

        // Reached only if 2000 rounds in a row each found something to do, for example a deed that
        // succeeds without changing what it checks.
        throw new InvalidOperationException("Something brings ever more of itself.");
    }

    /// <summary>Collects one reward that the player has earned.</summary>
    private static Task? Fetch(Visit visit)
    {
        var account = visit.Account;
        // The animal to ask for if a reward offers a choice: the first initial one that the player
        // lacks, or the last of the list if none is missing.
        var starter = TutorialConstants.InitialCharacters.FirstOrDefault(charId => !CharacterRules.Has(account, charId)) ?? TutorialConstants.InitialCharacters[^1];
        if (TrophyRoadRules.FindNextReward(account) != null)
            return new TrophyRoadHandler(visit).ClaimReward(new TrophyRoadClaimRewardArgs { NewCharId = starter });

        // After the common road, the roads of single animals follow; ScopeCharId tells the handler
        // which one is meant.
        if (account.Inventory.Data.Characters.FirstOrDefault(character => character.IsUnlocked && TrophyRoadRules.FindNextReward(account, character) != null) is { } master)
            return new TrophyRoadHandler(visit).ClaimReward(new TrophyRoadClaimRewardArgs { NewCharId = starter, ScopeCharId = master.Id });

        if (MissionRules.GetAll(account).FirstOrDefault(mission => MissionRules.CanClaim(mission, visit.Now)) is { } mission)
            return new MissionHandler(visit).Claim(new DefaultArgs { Parameter = mission.Id });

        if (BattlePassRules.FindOpenTier(account, isPremium: false, visit.Now) != null)
            return new BattlePassHandler(visit).ClaimFreeBattlePassRoad(new DefaultArgs { Parameter = BattlePassRules.Find(account)!.BattlePassId });

        if (BattlePassRules.FindOpenTier(account, isPremium: true, visit.Now) != null)
            return new BattlePassHandler(visit).ClaimPremiumBattlePassRoad(new DefaultArgs { Parameter = BattlePassRules.Find(account)!.BattlePassId });

        // The integer division rounds the time down to the start of the day: 200000 / 86400 *
        // 86400 = 172800.
        if (SubscriptionRules.HasPerks(account, visit.Now) && SubscriptionRules.CanClaimDailyReward(account, visit.Now / Day * Day))
            return new SubscriptionHandler(visit).Claim();

        if (FillAlbum(visit) is { } filled)
            return filled;

        // Everything below concerns events, so any other kind of reward must be checked above this
        // line.
        if (!EventRules.IsOpen(account))
            return null;

        // Events that have ended come first, and are settled as a whole; milestones are claimed
        // one by one further down.
        if (account.Events.Data.Events.FirstOrDefault(evt => (long)evt.EndsAt <= visit.Now) is { } past)
            return new EventHandler(visit).ClaimAllPendingRewards(new DefaultArgs { Parameter = past.Id });

        if (account.Events.Data.Events.FirstOrDefault(static evt => !evt.Seen) is { } fresh)
            return new EventHandler(visit).SetEventSeen(new DefaultArgs { Parameter = fresh.Id });

        return account.Events.Data.Events.FirstOrDefault(static evt => evt.AvailableMilestones.Any()) is { } open
            ? new EventHandler(visit).ClaimMilestoneReward(new DefaultArgs { Parameter = open.Id })
            : null;
    }

    /// <summary>Opens card packs, and collects the rewards of completed pages.</summary>
    private static Task? FillAlbum(Visit visit)
    {
        var (account, handler) = (visit.Account, new CollectionsHandler(visit));
        if (!CollectionRules.IsOpen(account))
            return null;

        // Without a current album, asking for the albums is the only deed. It counts as a success,
        // so Tidy relies on the request changing this condition; otherwise it would repeat until
        // the limit of deeds.
        if (CollectionRules.FindActive(account) is not { } album || CollectionRules.IsOver(account, visit.Now))
            return handler.GetPlayerAlbums(new GetPlayerAlbumsArgs());

        // Packs go before pages, because their cards may complete a page that can then be claimed
        // in a following round.
        if (account.Get<UnopenedPacks>().Data.Packs.Count > 0)
            return handler.ProcessPackReward(new DefaultArgs());

        if (album.Chapters.FirstOrDefault(static chapter => chapter.Achievement.CanBeClaimed()) is { } chapter)
            return handler.CollectMilestoneReward(new CollectMilestoneRewardArgs { AlbumId = album.Id, MilestoneType = MilestoneType.Chapter, Index = chapter.Index });

        // The album as a whole comes after its chapters, when none of them has a reward left.
        return album.Achievement.CanBeClaimed() ? handler.CollectMilestoneReward(new CollectMilestoneRewardArgs { AlbumId = album.Id, MilestoneType = MilestoneType.Album, Index = 1 }) : null;
    }

    /// <summary>
    /// Opens one chest per call: the free one if it is ready, then the first bought one, then a won
    /// one whose time is up. It is not static because it counts for the reports.
    /// </summary>
    private Task? OpenChest(Visit visit)
    {
        var (account, handler) = (visit.Account, new ChestHandler(visit));
        Task? opened = null;
        if (ChestRules.FindFreeChest(account)?.IsUnlocked(visit.Now) == true)
            opened = handler.OpenFreeChest();
        else if (account.Chests.Data.ShopChests is [var bought, ..])
            opened = handler.OpenShopChest(new OpenChestArgs { ChestId = bought.ChestId.Length > 0 ? bought.ChestId : bought.Type });
        else if (ChestRules.GetMatchChests(account).FirstOrDefault(chest => chest.IsUnlocked(visit.Now)) is { } won)
            opened = handler.OpenMatchChest(new OpenChestArgs { Slot = won.Slot });

        _opened += opened == null ? 0 : 1;
        return opened;
    }

    /// <summary>Starts with the chest that takes longest, because the player is away for hours.</summary>
    private static Task? UnlockChest(Visit visit)
    {
        // With chests of 3 and 8 hours, the one of 8 hours is started first. The sorted array also
        // serves the queue below.
        var chests = ChestRules.GetMatchChests(visit.Account).OrderByDescending(static chest => chest.TotalSecondsToOpen).ToArray();
        if (Array.Find(chests, chest => ChestRules.CanStartUnlocking(visit.Account, chest.Slot, visit.Now)) is { } first)
            return new ChestHandler(visit).StartUnlocking(new StartUnlockingChestArgs { Slot = first.Slot });

        // Only subscribers queue further chests, and only when no chest can be started directly.
        return SubscriptionRules.IsSubscriber(visit.Account, visit.Now) && Array.Find(chests, chest => ChestRules.CanEnqueue(visit.Account, chest.Slot, visit.Now)) is { } next
            ? new ChestHandler(visit).EnqueueChest(new EnqueueChestArgs { Slot = next.Slot })
            : null;
    }

    /// <summary>Upgrades the best animal as far as possible, then the others, and selects the best one.</summary>
    private Task? Upgrade(Visit visit)
    {
        var account = visit.Account;
        // Evaluated lazily, so the first match is an affordable upgrade of the highest animal that
        // has one; between equal levels, the larger amount decides. A weaker animal gets its turn
        // only when no stronger one can be upgraded.
        var nodes = from character in account.Inventory.Data.Characters
                    where character.IsUnlocked
                    orderby character.Level descending, character.Amount descending
                    from name in UpgradeRules.Get(account, character.Id).Upgrades.LevelsUnlocked
                    let node = account.Config.CharacterUpgradeConfig.GetConfigCharUpgradeLevel(name)
                    where node != null && UpgradeRules.CanBuy(account, character.Id, node, visit.Now)
                    select (character.Id, Name: name);
        // The query yields value tuples, so an empty result is a tuple with a null name rather
        // than null itself.
        if (nodes.FirstOrDefault() is not { Name: not null } choice)
            return null;

        _upgrades++;
        return new CharacterHandler(visit).UpgradeCharacterLevel(new CharacterUpgradeArgs { Id = choice.Id, Level = choice.Name });
    }

    /// <summary>Spends gold that no upgrade needs on daily deals, gems on animals, and tickets on everything available.</summary>
    private static Task? Buy(Visit visit)
    {
        var account = visit.Account;
        // The order of the concatenation is the order of preference: daily deals, daily offers,
        // scheduled offers with card packs, and event offers, those with packs first.
        var deals = OfferRules.GetDailyDeals(account)
            .Concat(OfferRules.GetOffers(account, OfferBundles.Daily, visit.Now).Select(static offer => offer.OfferProduct))
            .Concat(OfferRules.GetOffers(account, OfferBundles.Scheduled, visit.Now).Select(static offer => offer.OfferProduct).Where(static product => product.Rewards.HasPackReward))
            .Concat(OfferRules.GetOffers(account, OfferBundles.Event, visit.Now).Select(static offer => offer.OfferProduct).OrderByDescending(static product => product.Rewards.HasPackReward));
        // CanBuy asks whether the rules permit the purchase, and IsWorthIt whether the player
        // wants it.
        var deal = deals.FirstOrDefault(product => ShopRules.CanBuy(product, visit.Now) && IsWorthIt(account, product));
        return deal == null ? null : new OfferHandler(visit).PurchaseOffer(new PurchaseOfferArgs { OfferId = deal.ProductId });
    }

    /// <summary>
    /// The first matching arm decides. Packs are refused when there is no album left to fill. A
    /// price of 250 gold requires 350 in the wallet and no upgrade that waits for gold. A price of
    /// 80 gems requires 200, except for a new animal, which is what the gems are saved for. Other
    /// prices are accepted.
    /// </summary>
    private static bool IsWorthIt(PlayerAccount account, ShopProduct product) => product.GetPrice() switch
    {
        _ when product.Rewards.HasPackReward && (!CollectionRules.IsOpen(account) || CollectionRules.FindActive(account)?.GetProgress().IsComplete == true) => false,
        { Gold: > 0 and var gold } => account.Wallet.Gold >= Savings.Gold + gold && !GetOpenUpgrades(account).Any(),
        { Gems: > 0 and var gems } => product.Deal?.Type == OfferTypes.NewChar || account.Wallet.Gems >= Savings.Gems + gems,
        _ => true,
    };

    /// <summary>Spends gems that no new animal needs: on gold if only that prevents upgrades, otherwise on the best affordable chest.</summary>
    private static Task? BuyFromShop(Visit visit)
    {
        var account = visit.Account;
        // Waiting upgrades mean that gold is the bottleneck, so gems buy gold; otherwise they buy
        // chests.
        var section = GetOpenUpgrades(account).Any() ? ShopSections.SoftCurrency : ShopSections.Chests;
        // With 300 gems, prices up to 180 qualify. A product without a price drops out, because a
        // comparison with null is false, which also makes the sorting below the filter possible.
        var choices = account.Config.StoreConfig.GetConfigStore(account)[section]
            .Where(product => product.BuyInfo?.Price <= account.Wallet.Gems - Savings.Gems && ShopRules.CanBuy(product, visit.Now))
            .OrderBy(static product => product.BuyInfo!.Price).ToArray();
        // The choices ascend by price: the last is the most expensive chest, and the first is the
        // cheapest gold, since more may not be needed.
        var choice = section == ShopSections.Chests ? choices.LastOrDefault() : choices.FirstOrDefault();
        return choice == null ? null : new ShopHandler(visit).Purchase(new PurchaseArgs { ProductSection = section, ProductId = choice.ProductId });
    }

    /// <summary>Upgrades of the animals in use for which only gold is missing.</summary>
    private static IEnumerable<ConfigCharUpgradeLevel> GetOpenUpgrades(PlayerAccount account) =>
        from character in FindGoodAnimals(account)
        from name in UpgradeRules.Get(account, character.Id).Upgrades.LevelsUnlocked
        let node = account.Config.CharacterUpgradeConfig.GetConfigCharUpgradeLevel(name)
        where node?.GoldCost > account.Wallet.Gold
        select node;

    /// <summary>The animals that are almost as good as the best one.</summary>
    private static IEnumerable<DataCharacter> FindGoodAnimals(PlayerAccount account)
    {
        var owned = account.Inventory.Data.Characters.Where(static character => character.IsUnlocked).ToArray();
        // Needs at least one unlocked animal.
        var best = owned.Max(static character => character.Level);
        // With a best stored level of 5, levels 3 to 5 pass. Adding to the level instead of
        // subtracting from the best one avoids going below zero when the best level is 0 or 1.
        return owned.Where(character => character.Level + LevelsBelowBest >= best);
    }

    /// <summary>
    /// Makes at most one purchase, and returns whether it did, so that Tidy knows whether to go on.
    /// </summary>
    private async Task<bool> Pay()
    {
        // The price must be checked here too, because Choose returns the premium pass even if it
        // is too expensive. In that case nothing else is bought, and the player saves until the
        // pass is affordable.
        if (Yuan < 1 || await server.Do(transaction => Choose(new Visit(transaction, transaction.Find(_welcome.DataPlayer.Id)!))) is not { } choice || choice.Cents > Yuan * CentsPerYuan)
            return false;

        // The sale is settled after the transaction of Choose has ended. The payload carries the
        // offer and the player, and a sale that isn't delivered stops the simulation.
        if (!await server.Settle(store.Sell(choice.Sku, choice.Cents, $$"""{"o": "{{choice.OfferId}}", "p": "{{_welcome.DataPlayer.Id}}"}""")))
            throw new InvalidOperationException($"Nobody delivers {choice}.");

        // The cast prevents an integer division: 650 cents deduct 6.5 yuan, not 6. Money is
        // deducted only after delivery.
        Yuan -= choice.Cents / (double)CentsPerYuan;
        return true;
    }

    /// <summary>Chooses a purchase with real money: first the premium pass, then offers, the piggy bank, and gems for the rest.</summary>
    private Purchase? Choose(Visit visit)
    {
        var (account, config) = (visit.Account, visit.Account.Config.StoreConfig);
        if (!SubscriptionRules.IsSubscriber(account, visit.Now))
            return Of(config.GetAllProducts(account).First(static product => product.IsSubscription && product.IsIap).Sku!);

        // With 30 yuan, 18 are free to spend, that is 1800 cents. Below 12 yuan the rest is
        // negative, so no positive price fits.
        var left = Yuan - YuanForPass;
        // Takes the cheapest offer, so that several small ones may fit; Tidy comes back for the
        // next.
        var offer = BundlesForMoney.SelectMany(kind => OfferRules.GetOffers(account, kind, visit.Now)).Select(static offer => offer.OfferProduct)
            .Where(product => product.IsIap && ShopRules.IsOnSale(product, visit.Now) && config.GetIapPrice(product.Sku!) <= left * CentsPerYuan)
            .MinBy(product => config.GetIapPrice(product.Sku!));
        if (offer != null)
            return Of(offer.Sku!, offer.ProductId);

        // The bank must be active, full and sold for real money before its price is even looked
        // up, as the conditions are checked from left to right.
        if (PiggyBankRules.IsActive(account) && PiggyBankRules.IsFull(account, visit.Now) && PiggyBankRules.IsIap(account) && Of(PiggyBankRules.GetContents(account)!.BuyInfo.Info) is var bank && bank.Cents <= left * CentsPerYuan)
        {
            // The handler is asked before the sale, and an error from it prevents the purchase.
            new PiggyBankHandler(visit).CanOpenPiggyBank().GetAwaiter().GetResult();
            return bank;
        }

        // The most expensive pack that fits, or null if none does, which makes Pay stop.
        return config.GetConfigStore(account)[ShopSections.HardCurrency].Select(product => Of(product.Sku!)).Where(pack => pack.Cents <= left * CentsPerYuan).MaxBy(static pack => pack.Cents);

        // The price in cents comes from the store configuration, so the amount charged is the one
        // that the filters compared.
        Purchase Of(string sku, string offerId = "") => new(sku, config.GetIapPrice(sku), offerId);
    }

    private sealed record Purchase(string Sku, int Cents, string OfferId);
}

/// <summary>The progress of a player, to detect what is new.</summary>
internal sealed record EconomyState(int League = 0, int Won = 0, int BestLevel = 0, int Steps = 0, int Tiers = 0, int Missions = 0)
{
    public IReadOnlyList<string> Animals { get; private init; } = [];
    public IReadOnlyList<string> Features { get; private init; } = [];

    /// <summary>
    /// Copies the figures out of the account, so that the result no longer depends on the
    /// transaction. Like EndDay, it needs at least one unlocked animal and counts levels from 1.
    /// </summary>
    public static EconomyState Of(PlayerAccount account)
    {
        var (player, owned) = (account.Player.Data, account.Inventory.Data.Characters.Where(static character => character.IsUnlocked).ToArray());
        // Steps without rewards don't count. If rewards are claimed up to 100 trophies, steps with
        // rewards at 50, 100 and 150 give 2. Tiers of the free battle pass are counted likewise,
        // by their score.
        return new EconomyState(
            (int)player.League,
            account.Get<ChestRecord>().Data.Won,
            owned.Max(static character => (int)character.Level + 1),
            TrophyRoadRules.GetRoad(account).Count(step => step.Rewards.Count > 0 && step.Trophies <= player.TrophyRoadClaimed),
            BattlePassRules.GetRoad(account, isPremium: false).Count(tier => tier.ScoreRequired <= BattlePassRules.Find(account)!.FreeClaimed),
            MissionRules.GetAll(account).Count(static mission => mission.Claimed))
        {
            // Spread into new lists at once, because a lazy query would later read the changed
            // account, and TellNews would find no difference.
            Animals = [.. owned.Select(static character => character.Id)],
            Features = [.. account.UnlockedFeatures.Data.Features.Where(static feature => feature.Value).Select(static feature => feature.Key)],
        };
    }
}
