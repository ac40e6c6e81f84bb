/*
 * Loads the designers' configuration, offers and plans and checks that ids, texts, pictures,
 * prices and odds agree. The constructor collects the root messages in _files, and Walk flattens
 * them into _messages, where each message has a place that error texts can name. Many tests are
 * queries over FindAll, Get and Source that yield one sentence for each problem, and AssertNone
 * reports them together. For trade, FindDeals expresses the ways to exchange gold and gems as
 * Deals with the help of Trade and GetWorth, while GetPrice and GetWorthInGems judge single packs
 * and offers.
 */
using System.Collections;
using System.Reflection;
using System.Text;
using Backend.Blasts;
using Backend.Collections;
using Backend.Events;
using Backend.Hosting;
using Backend.SagaMaps;
using Backend.Shop;
using Backend.SpinWheels;
using Backend.TowerOfFortune;
using Engine.Ui;
using Game.Account.Configuration;
using Game.Account.Events;
using Game.Account.Missions;
using Game.Account.Rewards;
using Game.Account.Shop;
using Game.Account.SpinWheels;
using Game.Account.TrophyRoad;
using Game.Account.Tutorials;
using Game.Match.Configuration;
using Game.Match.Drops;
using Game.Match.Rulesets;
using Game.Platform.Texts;
using Game.Screens.Widgets;
using Game.Testing;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Protos;
using Thicket.Content;
using Thicket.Serve;

namespace Thicket.Tests;

/// <summary>Checks that the designers' prices, rewards and roads fit together.</summary>
public sealed class GameNumbersTests : RuntimeTest
{
    /// <summary>
    /// A time in seconds, as days are added to it in steps of 86,400. It is fixed, so the results
    /// do not depend on the day on which the tests run.
    /// </summary>
    private const long Now = 1_900_000_000;

    /// <summary>
    /// Root messages by file name. Add throws on a name that is there already, so a plan cannot
    /// silently replace a piece of the configuration.
    /// </summary>
    private readonly Dictionary<string, IMessage> _files = [];
    /// <summary>
    /// All messages at any depth. The first word of a place is the file name, and
    /// Prices_can_be_paid cuts it off at the first space, so file names must not contain one.
    /// </summary>
    private readonly (string Place, IMessage Message)[] _messages;
    private readonly MetagameConfigCollection _config;

    /// <summary>
    /// Fills _files completely before _messages is made from it, since a file that is added later
    /// would not be walked and no query would find it.
    /// </summary>
    public GameNumbersTests()
    {
        GameContent.IncludeTypes();
        LocalizationManager.Initialize();
        _config = new MetagameConfigCollection(LocalMetagame.Config, Now);
        foreach (var (name, piece) in LocalMetagameConfigClient.ReadPieces())
            _files.Add(name, piece);

        _files.Add("offers", LocalMetagame.Offers);
        foreach (var (name, plan) in LocalMetagame.Plans)
            _files.Add(name, plan);

        // The wedges of the wheels have a reward type of their own. They are converted to a
        // RewardList, so that FindAll<Reward> finds them like the rewards of other files.
        var wheels = JsonParser.Default.Parse<SpinWheelsPlan>(Encoding.UTF8.GetString(Assets.Main.ReadFile("web/spin-wheels.json")!));
        _files.Add("spin-wheels", new RewardList { Rewards = { wheels.Groups.SelectMany(static group => group.Wheels.Wheels).SelectMany(static wheel => wheel.Wedges).Select(static wedge => SpinWheelRules.ToReward(wedge.Reward)) } });

        _messages = [.. _files.SelectMany(static file => Walk(file.Key, file.Value))];
    }

    private AssetDatabase Assets => Runtime.Get<AssetDatabase>();

    private ConfigGameInfo Source => _config.Source;

    /// <summary>
    /// Leagues are numbered from 1 to this number, while lists with an entry for each league start
    /// at index 0.
    /// </summary>
    private int LastLeague => _config.LeagueConfig.GetTotalLeagueCount();

    /// <summary>
    /// The first gem pack sets the rate: 80 gems at a price of 100 would give 0.8. Single demands
    /// that the pack brings nothing else.
    /// </summary>
    private float GemsPerCent => GetRate(ShopSections.HardCurrency, pack => pack.Rewards.Single().Amount / (float)_config.StoreConfig.GetIapPrice(pack.BuyInfo.Info));

    /// <summary>
    /// The first gold pack sets the rate: 1,200 gold for 60 gems would give 0.05 gems for each
    /// gold.
    /// </summary>
    private float GemsPerGold => GetRate(ShopSections.SoftCurrency, static pack => pack.BuyInfo.Price / (float)pack.Rewards.Single().Amount);

    /// <summary>
    /// Empty rewards are left out, as they have neither a name nor a picture to check.
    /// </summary>
    private IEnumerable<(string Place, Reward Reward)> Rewards => FindAll<Reward>().Where(static found => found.Message.Category != RewardCategory.Empty);

    private IEnumerable<(string Place, Product Product)> Products => FindAll<Product>();

    [Fact]
    public void Nothing_is_mistyped() => AssertNone(LocalMetagame.FindMistakes());

    [Theory]
    [InlineData("en")]
    [InlineData("zh-CN")]
    public void Rewards_and_products_have_names(string language)
    {
        var texts = TextsIn(language);
        // The methods for names return finished text and not keys. A name that is not among the
        // texts of the language therefore has no translation.
        var names = texts.Values.ToHashSet();
        AssertNone(Products.Where(found => !texts.ContainsKey(found.Product.Key)).Select(static found => $"{found.Place}: there is no text \"{found.Product.Key}\""));
        AssertNone(FindAll<DataOffer>().Where(found => found.Message.TitleKey.Length > 0 && !texts.ContainsKey(found.Message.TitleKey)).Select(static found => $"{found.Place}: there is no text \"{found.Message.TitleKey}\""));
        AssertNone(Rewards.Where(found => !names.Contains(found.Reward.GetLocalizedName()) || !names.Contains(found.Reward.GetLocalizedNameForSpecialOffer()))
            .Select(static found => $"{found.Place}: {found.Reward} has no name"));
    }

    /// <summary>
    /// Compares texts with data: sold products with their amounts, chest tips with the contents,
    /// and the rules of a game mode with its target.
    /// </summary>
    [Theory]
    [InlineData("en")]
    [InlineData("zh-CN")]
    public void Names_and_tips_tell_what_things_bring(string language)
    {
        var texts = TextsIn(language);
        // The key uses what follows the last dot, so "a.b.gems_1" needs the text "sold_gems_1".
        // Commas are removed, and "1,200 gems" fits an amount of 1200. For chests, single pieces
        // and bundles the amount is empty, which every text starts with, so there only a missing
        // text counts.
        AssertNone(from found in Products
                   where found.Product.BuyInfo?.Type == "sku"
                   let key = $"sold_{found.Product.BuyInfo.Info[(found.Product.BuyInfo.Info.LastIndexOf('.') + 1)..]}"
                   let name = texts.GetValueOrDefault(key, "").Replace(",", "", StringComparison.Ordinal)
                   let amount = found.Product.Rewards is [{ Category: not RewardCategory.Chest, Amount: > 1 } single] ? $"{single.Amount}" : ""
                   where name.Length == 0 || !name.StartsWith(amount, StringComparison.Ordinal)
                   select $"{found.Place}: the text \"{key}\" is \"{name}\"");
        // A tip must name a kind of content exactly if the chest holds it, so the comparison finds
        // both a missing and a wrong promise. Chests without a tip are passed over.
        AssertNone(from chest in Source.ConfigChest.Groups["default"].Types_
                   let tip = texts.GetValueOrDefault($"reward_tip_{chest.Key}", "")
                   where tip.Length > 0
                   from thing in ((string Name, bool IsInside)[])[("soft", chest.Value.Soft.Count > 0), ("hard", chest.Value.Hard.Count > 0), ("tokens", chest.Value.CharMin > 0), ("item", chest.Value.ItemChances.Count > 0)]
                   where tip.Contains(texts[thing.Name], StringComparison.OrdinalIgnoreCase) != thing.IsInside
                   select $"{chest.Key} {(thing.IsInside ? "holds" : "does not hold")} \"{texts[thing.Name]}\", and its tip is \"{tip}\"");
        Assert.Contains($"{Assets.Load<ScoreVictoryRules>("KillsForPoints")!.PointsToEnd}", texts["game_mode_deathmatch_info"], StringComparison.Ordinal);
    }

    /// <remarks>Chests, packs and draws can give any item, animal, skin, chest or sticker, so all of these need a picture, too.</remarks>
    [Fact]
    public void What_has_a_name_of_its_own_has_a_picture_of_its_own()
    {
        var pictures = Assets.Load<RewardPictures>("RewardPictures")!;
        // Prices are drawn with the picture of their currency, so each price that is not in real
        // money is checked like a reward.
        var prices = from found in FindAll<BuyInfo>()
                     where found.Message.Type != "sku"
                     select (found.Place, Reward: new Reward { Category = found.Message.Type == "seasonal" ? RewardCategory.Seasonal : RewardCategory.Currency, Type = found.Message.Type });
        var items = _config.ItemConfig.Keys.Select(static key => new Reward { Category = RewardCategory.Item, Type = key, Amount = 1 });
        var animals = Source.ConfigChars.Select(static animal => new Reward { Category = RewardCategory.Character, Type = animal.Id, Amount = 1 });
        // In a skin reward, Amount carries the id of the skin and not a number of pieces. Skins
        // with id 0 are left out.
        var skins = Source.ConfigChars.SelectMany(static animal => animal.Skins.Where(static skin => skin.Id > 0).Select(skin => new Reward { Category = RewardCategory.Skin, Type = animal.Id, Amount = skin.Id }));
        var chests = Source.ConfigChest.Groups["default"].Types_.Keys.Select(static chest => new Reward { Category = RewardCategory.Chest, Type = chest, Amount = 1 });
        var stickers = _config.StickerConfig.Stickers.Select(static sticker => new Reward { Category = RewardCategory.Sticker, Type = sticker.Key, Amount = 1 });
        var drawn = items.Concat(animals).Concat(skins).Concat(chests).Concat(stickers).Select(static reward => (Place: "drawn", Reward: reward));
        // The list is kept, because both checks below read it and the pictures should be drawn
        // only once.
        var shown = Rewards.Concat(prices).Concat(drawn).Select(found => (found.Place, found.Reward, Art: pictures.Draw(found.Reward, "lion"))).ToList();

        // The pictures named "question" and "lock" count as no picture.
        AssertNone(shown.Where(static found => !found.Art.Picture.Exists() || found.Art.Picture.Name is "question" or "lock").Select(static found => $"{found.Place}: {found.Reward} has no picture"));
        // Groups by the drawn art and looks for more than one name in a group. The category is a
        // part of the name, so an animal and a skin that are called the same still count as two
        // things.
        AssertNone(from found in shown
                   group found by found.Art into same
                   let names = same.Select(found => $"{found.Reward.Category} {found.Reward.GetLocalizedName(charConfig: pictures.Characters)}").Distinct().ToList()
                   where names.Count > 1
                   select $"{same.Key.Picture!.Name} stands for {string.Join(" and for ", names)}");

        // A larger amount of the same currency has a picture of its own.
        AssertNone(from pack in Products.Where(static found => found.Product.Rewards is [{ IsCurrency: true, Key.Length: > 0 }]).Select(static found => found.Product.Rewards[0])
                   group pack.Amount by pictures.Find(pack) into same
                   where same.Distinct().Count() > 1
                   select $"{same.Key!.Name} stands for {string.Join(" and for ", same)}");
    }

    [Fact]
    public void Prices_can_be_paid()
    {
        // The switch is true for prices that cannot be paid. Gold and gems always can, and
        // seasonal prices must not be 0. Real money needs an entry in the refunds that is a
        // multiple of 100, so 499 fails and 500 passes, and a product with a name and a
        // description. Any other type is a mistake.
        AssertNone(from found in FindAll<BuyInfo>()
                   let price = found.Message
                   where price.Type switch
                   {
                       "soft" or "hard" => false,
                       "seasonal" => price.Price == 0,
                       "sku" => !Source.ConfigStore.Refund.Map.TryGetValue(price.Info, out var cents) || cents % 100 != 0 || _config.StoreConfig.GetIapProductInfo(price.Info) is not { Name.Length: > 0, Description.Length: > 0 },
                       _ => true,
                   }
                   select $"{found.Place}: nobody can pay {price}");
        // The first grouping merges repeated products, as messages are equal if their contents
        // are. If a file and id still occur twice after that, the prices differ.
        AssertNone(from product in Products.GroupBy(static found => (File: found.Place.Split(' ')[0], found.Product.Id, Price: found.Product.BuyInfo))
                   group product by (product.Key.File, product.Key.Id) into same
                   where same.Count() > 1
                   select $"{same.Key.File}: {same.Key.Id} has several prices");
    }

    /// <summary>
    /// Looks up ids that one part of the data uses and another part defines.
    /// </summary>
    [Fact]
    public void Ids_lead_somewhere()
    {
        var (store, clan, modes) = (Source.ConfigStore, Source.ConfigClan, Source.ConfigGameMode);
        // The mission types are the constants of a class. GetRawConstantValue works only on
        // constants, so each public static field there must be one.
        var missions = typeof(MetagameMissionsType).GetFields(BindingFlags.Public | BindingFlags.Static).Select(static field => (string)field.GetRawConstantValue()!).ToHashSet();
        // Skus that something really sells. Refunds, subscriptions and clan purchases may only
        // refer to these.
        var skus = FindAll<BuyInfo>().Select(static found => found.Message).Where(static price => price.Type == "sku").Select(static price => price.Info).ToHashSet();
        var drops = Assets.Load<ConsumablesConfig>("ConsumablesConfig")!;
        var consumables = drops.ConsumablesByRarity.Values.SelectMany(static skills => skills).Select(skill => drops.GetConsumableKey(skill.SubCategory)).ToHashSet();
        var maps = Get<SagaMapPlan>().Maps;
        var slots = modes.Slots.ToDictionary(static slot => slot.Key);
        // All lookups go into one list, so a single run reports every dangling id. FindStrangers
        // ignores empty ids, which mean that nothing is referred to, and an event task without a
        // chest_type is looked up as "chest_1".
        AssertNone(
        [
            .. Source.ConfigChars.Where(animal => animal.LeagueA > LastLeague || animal.LeagueB > LastLeague).Select(static animal => $"{animal.Id}-account: comes after the last league"),
            .. Source.ConfigItems.Items.Where(item => item.League > LastLeague).Select(static item => $"items-account {item.Key}: comes after the last league"),
            .. FindStrangers("piggy-bank chests", Source.ConfigPiggyBank.Chests.Keys, IsChest),
            .. FindStrangers("shop-account discountedChests", store.Subscription.DiscountedChests, IsChest),
            .. FindStrangers("clans-account chestSpeedUp", clan.ChestSpeedUp.ChestConfigs.Keys, IsChest),
            .. FindStrangers("clans-account purchase", clan.Purchase.Schemas.Keys, skus.Contains),
            .. FindStrangers("clans-account ranks", clan.Rank.Permissions.Keys, clan.Rank.Promotions.Contains),
            .. FindStrangers("stickers-account DefaultStickerDeck", Source.ConfigSticker.DefaultStickerDeck, Source.ConfigSticker.Stickers.Select(static sticker => sticker.Key).Contains),
            .. FindStrangers("shop-account refund", store.Refund.Map.Keys, skus.Contains),
            .. FindStrangers("shop-account subscription", store.Subscription.Skus, skus.Contains),
            .. FindStrangers("missions-account types", Source.ConfigMissions.Missions.Select(static mission => mission.Type), missions.Contains),
            .. FindStrangers("modes-account game modes", modes.Slots.SelectMany(static slot => slot.GameModes).Select(static mode => mode.Key), Assets.Load<RulesetsData>(nameof(RulesetsData))!.Rulesets.Select(static ruleset => ruleset.RulesetName).ToHashSet().Contains),
            .. FindStrangers("modes-account rewardTag", modes.Slots.SelectMany(static slot => slot.GameModes).Select(static mode => mode.RewardTag), modes.MatchRewards.ContainsKey),
            .. FindStrangers("featureUnlocked of modes, events and clans", modes.Slots.Select(static slot => slot.Requirements?.FeatureUnlocked ?? "").Append(Source.ConfigEvents.FeatureUnlocked).Append(clan.FeatureUnlocked), IsFeature),
            .. FindStrangers("trophy-road features", Source.ConfigTrophyRoad.Features.Where(static feature => feature.Category == "game_mode").Select(static feature => feature.Type), slots.ContainsKey),
            .. FindStrangers("items-account configConsumables", Source.ConfigConsumables.Consumables.Select(static item => item.ItemKey), consumables.Contains),
            .. FindStrangers("saga-map animals", maps.SelectMany(static map => map.Levels.Select(static level => level.CharId).Concat(map.CharacterBonusPoint.Keys)), IsAnimal),
            .. FindStrangers("saga-map missions", maps.SelectMany(static map => map.Missions).Select(static mission => mission.Type), missions.Contains),
            .. FindStrangers("album cards", FindAll<Card>().Select(static found => found.Message.AssetCatalogKey).Where(static key => key.Length > 0), key => IsAnimal(key) || Assets.Main.Contains(key)),
            .. FindStrangers("events chest_type", FindAll<EventTask>().Select(static found => found.Message.Arguments.TryGetValue("chest_type", out var chest) ? chest : "chest_1"), IsChest),
        ]);
    }

    [Fact]
    public void Roads_have_no_holes()
    {
        // Brings different kinds of roads into one form, a score and a number of rewards for each
        // step. Leagues and upgrades have no list of rewards here and count as 1, so only their
        // order is checked. Missing rewards of a battle-pass tier count as 0 and fail. Upgrades
        // begin at level 2: with a MaxLevel of 10, the range has 9 numbers, from 2 to 10.
        var roads = Source.ConfigTrophyRoad.Roads.Select(static road => ($"trophy-road {road.Key}", Steps: road.Value.Steps.Select(static step => ((int)step.Trophies, step.Rewards.Count))))
            .Append(("trophy-road charSteps", Source.ConfigTrophyRoad.CharSteps.Select(static step => ((int)step.Trophies, step.Rewards.Count))))
            .Append(("battle-pass freeRoad", Get<PlayerBattlePass>().FreeRoad.Select(static tier => (tier.ScoreRequired, tier.Rewards?.Rewards.Count ?? 0))))
            .Append(("battle-pass premiumRoad", Get<PlayerBattlePass>().PremiumRoad.Select(static tier => (tier.ScoreRequired, tier.Rewards?.Rewards.Count ?? 0))))
            .Concat(FindAll<Event>().Select(static found => (found.Place, found.Message.Milestones.Select(static milestone => ((int)milestone.Points, milestone.Rewards.Count)))))
            .Append(("leagues-account", Source.ConfigLeagues.Skip(1).Select(static league => ((int)league.TrophiesMin + 1, 1))))
            .Append(("upgrade-tree", Enumerable.Range(2, _config.CharacterUpgradeConfig.MaxLevel - 1).Select(level => (_config.CharacterUpgradeConfig.PowerUnitsRequiredByLevel(level), 1))));
        foreach (var (road, steps) in roads)
        {
            // Scores must rise strictly from above 0, so 10, 20, 20 fails at the third step. The
            // variable keeps its 0 if there are no steps, which the assertion after the loop uses
            // to find empty roads.
            var last = 0;
            foreach (var (score, rewards) in steps)
            {
                Assert.True(score > last && rewards > 0, $"{road}: the step at {score} comes after {last} and brings {rewards} rewards");
                last = score;
            }

            Assert.True(last > 0, $"{road} is empty");
        }

        // Each league has at least one reward.
        AssertNone(from road in Source.ConfigTrophyRoad.Roads.Keys
                   from league in Enumerable.Range(1, LastLeague)
                   where _config.TrophyRoadConfig.GetItemsForLeague(league, road).All(static item => item.Rewards.Count == 0)
                   select $"trophy-road {road}: league {league} brings nothing");

        // Only offers without a section fill the places for daily deals, so only these are
        // counted.
        AssertNone(from bundle in Get<OfferPlan>().Bundles
                   where bundle.Kind == OfferBundles.Daily && bundle.Offers.Count(static offer => offer.Section.Length == 0) < _config.StoreConfig.GetMaxDailyOfferSlots()
                   select $"offers {bundle.Name}: fewer deals than places for them");
        // A MaxLeague of 0 means that there is no upper limit. Bundles for 1 to 3 and from 4 on
        // are right, while 1 to 3 and from 3 on give league 3 two bundles.
        AssertNone(from league in Enumerable.Range(1, LastLeague)
                   where Get<OfferPlan>().Bundles.Count(bundle => bundle.Kind == OfferBundles.Daily && bundle.MinLeague <= league && (bundle.MaxLeague == 0 || bundle.MaxLeague >= league)) != 1
                   select $"offers: league {league} has not exactly one bundle of daily deals");

        // The stars for a level must come from missions of lower levels. If levels 1 and 2 bring 2
        // stars each, a third level that requires 5 cannot be reached. Each level also needs a
        // mission of its own.
        AssertNone(from map in Get<SagaMapPlan>().Maps
                   from level in map.Levels
                   where level.StarsRequired > map.Missions.Where(mission => mission.Level < level.Level).Sum(static mission => mission.Stars) || map.Missions.All(mission => mission.Level != level.Level)
                   select $"saga-map: level {level.Level} cannot be reached, or has nothing to do");

        // Home has room for three games at a time, and one of them is the daily wheel.
        var (tower, blast) = (Get<TowerPlan>(), Get<BlastPlan>());
        // Looks at each hour of the tower's second period, in seconds. With 48 hours and a pause
        // of 24, these are the hours 72 to 143, and in none of them may the tower and the blast
        // both be open.
        Assert.DoesNotContain(
            Enumerable.Range((int)(tower.Hours + tower.PauseHours), (int)(tower.Hours + tower.PauseHours)).Select(static hour => hour * 3600L),
            time => Occurrence.At(time, tower.Hours, tower.PauseHours, tower.DelayHours) != null && Occurrence.At(time, blast.Hours, blast.PauseHours) != null);
        // The number of floors is given three times, by itself, as the sum of the stages and as a
        // list, and all three must agree.
        Assert.Equal((tower.Tower.NumberOfFloors, tower.Tower.NumberOfFloors), ((int)tower.Stages.Sum(static stage => stage.Floors), tower.Tower.FloorData.Count));
    }

    /// <summary>After a match, players would read the same title twice.</summary>
    [Fact]
    public void Events_that_run_together_have_different_themes() => AssertNone(
        from day in Enumerable.Range(0, 366)
        let time = Now + day * 86_400L
        let themes = from planned in Get<EventPlan>().Events
                     let turn = Occurrence.At(time, planned.Hours, planned.PauseHours)
                     where turn != null
                     let evt = EventMaker.Choose(planned, turn)
                     select $"{evt.Group}{evt.Pack} {string.Join(' ', evt.GroupArguments)}"
        from theme in themes.CountBy(static theme => theme)
        where theme.Value > 1
        select $"events: {theme.Value} at a time are about {theme.Key}");

    /// <summary>
    /// Only running and swimming are judged, because their goals are distances in metres. Of an
    /// account mission's goals the first one counts.
    /// </summary>
    [Fact]
    public void No_mission_is_done_by_a_few_steps()
    {
        const int FewSteps = 40;
        var ways = Source.ConfigMissions.Missions.Select(static mission => (mission.Type, Goal: mission.TargetScores[0])).Concat(Get<SagaMapPlan>().Maps.SelectMany(static map => map.Missions).Select(static mission => (mission.Type, Goal: mission.TargetScore)));
        AssertNone(ways.Where(static way => way is { Type: MetagameMissionsType.MilesRan or MetagameMissionsType.MilesSwan, Goal: < FewSteps }).Select(static way => $"{way.Type}: {way.Goal} metres are a few steps"));
    }

    /// <summary>
    /// Checks the gaps between steps of the trophy road, from the trophies that the two lessons
    /// bring up to the end of the first trophy range.
    /// </summary>
    [Fact]
    public void A_newcomer_reaches_a_step_of_the_road_with_each_match()
    {
        var solo = Source.ConfigGameMode.MatchRewards["solo"];
        // The smallest gain in the first range. If no gap is wider than this, a match with that
        // gain reaches the next step from any point between two steps.
        var least = solo.TrophyDeltasByRange[0].Row.Min();
        var reached = 2 * TutorialConstants.TrophiesReward;
        foreach (var road in Source.ConfigTrophyRoad.Roads.Values)
        {
            // The trophies at the start count as a step, so the way to the first real one is
            // checked, too. With 20 at the start and a least gain of 8, steps at 28 and 36 are
            // fine, but 28 and 37 leave a gap of 9.
            int[] steps = [reached, .. road.Steps.Select(static step => (int)step.Trophies).Where(trophies => trophies > reached && trophies <= solo.TrophyRanges[1])];
            AssertNone(steps.Zip(steps.Skip(1)).Where(pair => pair.Second - pair.First > least).Select(static pair => $"trophy-road: a match may end between {pair.First} and {pair.Second}"));
        }
    }

    [Fact]
    public void Chests_and_packs_say_how_likely_everything_is()
    {
        // Chances are fractions that are not stored exactly, so their sums may miss 1 by this
        // much.
        const double Tolerance = 1e-4;
        foreach (var (name, chest) in Source.ConfigChest.Groups.Values.SelectMany(static group => group.Types_))
        {
            // The lists of amounts are read by league, so each needs exactly one entry for each
            // league. Gold must be more than 0 everywhere.
            Assert.True(chest.SecondsToOpen > 0 && chest.Soft.Count == LastLeague && chest.Soft.All(static gold => gold.Min > 0 && gold.Min <= gold.Max), $"chests-account {name}: every league has gold");
            // Gems may be missing altogether, but a list that covers only some leagues is a
            // mistake.
            Assert.True(chest.Hard.Count is 0 || (chest.Hard.Count == LastLeague && chest.Hard.All(static gems => gems.Min <= gems.Max)), $"chests-account {name}: every league has gems, or none");
            // The sum may stay below 1, since a draw need not bring an item, but it must not be 0
            // or exceed 1.
            Assert.All(chest.ItemChances, chance => Assert.True(chance.CommonChance + chance.RareChance + chance.EpicChance + chance.UniqueChance is > 0 and var sum && sum <= 1 + Tolerance, $"chests-account {name}: {chance}"));
            // An empty list is allowed. Otherwise there must be at least as many chances as there
            // are animals.
            Assert.True(chest.NewCharChance.Count == 0 || chest.NewCharChance.Count >= _config.CharacterConfig.Chars.Count, $"chests-account {name}: newCharChance has {chest.NewCharChance.Count} numbers, and there are {_config.CharacterConfig.Chars.Count} animals");
            Assert.All(chest.NewCharChance, chance => Assert.True(chance is >= 0 and <= 1, $"chests-account {name}: newCharChance {chance}"));
        }

        AssertNone(from found in FindAll<AdsReward>()
                   where found.Message.AmountByLeague.Count != LastLeague || found.Message.AmountByLeague.Any(static amount => amount <= 0)
                   select $"{found.Place}: every league has an amount");
        // A draw from this pool brings exactly one entry, so the chances must add up to 1. Single
        // also demands one chance for each entry.
        foreach (var (name, chest) in Source.ConfigChest.ConfigGambleChests.SelectMany(static league => league.GambleChests))
            Assert.True(Math.Abs(chest.RewardsPool.Sum(static entry => entry.Chance.Single()) - 1) < Tolerance, $"chests-account {name}: the chances make no whole");

        foreach (var pack in Get<AlbumPlan>().Packs.Select(static answer => answer.Pack))
        {
            // Each card is drawn from a slot of its own, so the numbers must match and the odds
            // within each slot must add up to 1.
            Assert.True(pack.NumCards == pack.Slots.Count, $"album {pack.Name}: each card has its odds");
            Assert.All(pack.Slots, slot => Assert.True(Math.Abs(slot.Odds.Sum(static odd => odd.Odd) - 1) < Tolerance, $"album {pack.Name}: {slot}"));
        }
    }

    /// <remarks>Players cannot gain by trading in circles if gold has a price in gems at which no deal gives more than it takes.</remarks>
    [Fact]
    public void No_chain_of_deals_brings_more_than_it_takes()
    {
        // Deals of all leagues are put together, so a cheap purchase in one league is also
        // compared with a good sale in another.
        var deals = Enumerable.Range(1, LastLeague).SelectMany(FindDeals).ToArray();
        Assert.NotEmpty(deals);
        // This must come first. Afterwards each deal costs something, so one that brings gold
        // takes gems and the other way round, and the divisions below have the expected signs.
        AssertNone(deals.Where(static deal => deal is { Gold: >= 0, Gems: >= 0 }).Select(static deal => $"{deal.Place} takes nothing: {deal}"));

        // Finds the deal with the fewest gems for one gold, and below it the deal with the most
        // gems for one gold. The second may not exist, and then no circle is possible.
        var toGold = deals.Where(static deal => deal.Gold > 0).MinBy(static deal => -deal.Gems / deal.Gold)!;
        var toGems = deals.Where(static deal => deal.Gems > 0).MaxBy(static deal => deal.Gems / -deal.Gold);
        // If 1,000 gold cost 50 gems, one gold costs 0.05. A deal that brings 6 gems for 100 gold
        // pays 0.06, so the thousand would turn into 60 gems, and the check fails.
        Assert.True(toGems == null || toGems.Gems / -toGems.Gold <= -toGold.Gems / toGold.Gold, $"{toGold} and then {toGems} bring more gems than they take");
    }

    [Fact]
    public void Larger_packs_bring_more_for_the_same_price()
    {
        foreach (var section in (string[])[ShopSections.HardCurrency, ShopSections.SoftCurrency])
        {
            // Both sections are measured in gems for one piece. The rate must not rise from pack
            // to pack, but equal rates are allowed. The first gem pack has a rate of 1, as
            // GemsPerCent is taken from it.
            var rates = Source.ConfigStore.ProductSections[section].Products.Select(pack => GetPrice(pack) / pack.Rewards.Single().Amount).ToArray();
            Assert.Equal(rates.Order().Reverse(), rates);
        }

        // Gold that is bought in advance is cheaper than missing gold at a purchase.
        AssertNone(from pack in Source.ConfigStore.ProductSections[ShopSections.SoftCurrency].Products
                   let gold = (int)pack.Rewards.Single().Amount
                   where pack.BuyInfo.Price >= _config.PlayerConfig.GetGemsNeedForMissingGold(gold, playerLeague: 1, isEconomyGroupOne: false)
                   select $"shop-account {pack.Id}: costs more than {gold} missing gold");
    }

    /// <remarks>An offer is worth the sum of the shop's prices for the same things one by one.</remarks>
    [Fact]
    public void Offers_are_worth_what_they_say()
    {
        // The worth may be a little below the promise or well above it: an offer that says 2 must
        // be worth between 1.9 and 2.7 times its price.
        const float Modesty = 0.95f;
        const float Generosity = 1.35f;
        // Offers with a value of up to 1 promise nothing and are not judged here. GetWorthInGems
        // uses them as usual prices instead.
        AssertNone(from found in FindAll<DataOffer>()
                   let offer = found.Message
                   where offer.Value > 1
                   let worth = offer.Product.Rewards.Sum(reward => GetWorthInGems(found.Place, reward)) / GetPrice(offer.Product)
                   let value = offer.Value
                   where worth < value * Modesty || worth > value * Generosity
                   select $"{found.Place}: is worth {worth:0.00} times its price, and says {value:0.00}");
    }

    /// <summary>
    /// Shows all problems at once, one on each line. The same sentence can come from several
    /// messages and is shown once.
    /// </summary>
    private static void AssertNone(IEnumerable<string> problems)
    {
        string[] found = [.. problems.Distinct()];
        Assert.True(found.Length == 0, string.Join('\n', found));
    }

    /// <summary>
    /// Returns a sentence for each id that is not found. Empty ids are passed over, as they mean
    /// that none is set.
    /// </summary>
    private static IEnumerable<string> FindStrangers(string place, IEnumerable<string> ids, Func<string, bool> exists) =>
        ids.Where(id => id.Length > 0 && !exists(id)).Select(id => $"{place}: there is no \"{id}\"");

    /// <summary>
    /// Returns the message itself and then everything inside it, depth first. Places grow by one
    /// part at each level, so an error text reads like a path from the file down to the entry.
    /// </summary>
    private static IEnumerable<(string Place, IMessage Message)> Walk(string place, IMessage message)
    {
        yield return (place, message);
        foreach (var field in message.Descriptor.Fields.InFieldNumberOrder())
        {
            var value = field.Accessor.GetValue(message);
            // A single message is named by its id or else its field, an entry of a map by its key,
            // and an entry of a list by its id or else its position, such as "packs[2]". Plain
            // values, unset messages and maps of plain values have nothing to walk into and give
            // an empty sequence.
            var inner = value switch
            {
                IMessage single => [($"{place} {GetId(single) ?? field.Name}", single)],
                IDictionary map => map.Keys.Cast<object>().Where(key => map[key] is IMessage).Select(key => ($"{place} {key}", (IMessage)map[key]!)),
                IList list => list.OfType<IMessage>().Select((entry, index) => ($"{place} {GetId(entry) ?? $"{field.Name}[{index}]"}", entry)),
                _ => Enumerable.Empty<(string, IMessage)>(),
            };
            foreach (var found in inner.SelectMany(static entry => Walk(entry.Item1, entry.Item2)))
                yield return found;
        }
    }

    /// <summary>
    /// Takes the first of these fields that exists and is not empty, so a name wins over a score.
    /// Numbers become text, and a 0 counts as an id because "0" is not empty. Messages and lists
    /// are excluded, as their text would be a whole structure. Null makes Walk use the field's
    /// name.
    /// </summary>
    private static string? GetId(IMessage message)
    {
        foreach (var name in new[] { "id", "name", "missionId", "trophies", "scoreRequired", "level" })
        {
            if (message.Descriptor.FindFieldByName(name) is { FieldType: not FieldType.Message, IsRepeated: false } field && field.Accessor.GetValue(message).ToString() is { Length: > 0 } id)
                return id;
        }

        return null;
    }

    /// <summary>
    /// Searches all depths, in contrast to Get, which looks only at the roots of files.
    /// </summary>
    private IEnumerable<(string Place, T Message)> FindAll<T>() where T : IMessage =>
        from found in _messages
        where found.Message is T
        select (found.Place, (T)found.Message);

    /// <summary>
    /// Demands exactly one file of this type, and throws if there is none or a second one.
    /// </summary>
    private T Get<T>() => _files.Values.OfType<T>().Single();

    private bool IsAnimal(string id) => _config.CharacterConfig.CharExists(id, Now);

    /// <summary>
    /// Both kinds of chests count, those that can hold ranges of gold and gems and those that draw
    /// from a pool.
    /// </summary>
    private bool IsChest(string id) => Source.ConfigChest.Groups["default"].Types_.ContainsKey(id) || _config.ChestConfig.IsGambleChest(id);

    private bool IsFeature(string id) => Source.ConfigTrophyRoad.Features.Any(feature => feature.Type == id);

    /// <summary>The price in gems. Real money counts as the gems in the smallest pack for it.</summary>
    private float GetPrice(Product product) => product.BuyInfo switch
    {
        { Type: "sku" } price => _config.StoreConfig.GetIapPrice(price.Info) * GemsPerCent,
        { Type: "soft" } price => price.Price * GemsPerGold,
        var price => price.Price,
    };

    /// <summary>
    /// Values a reward by what it costs when sold alone. Gold and gems are converted directly,
    /// where any currency that is not hard counts as gold.
    /// </summary>
    private float GetWorthInGems(string place, Reward reward)
    {
        if (reward.IsCurrency)
            return reward.Amount * (reward.IsHardCurrency ? 1 : GemsPerGold);

        // Offers that claim a value above 1 are left out, or a special offer would lower the usual
        // price that it is compared with.
        var usual = Source.ConfigStore.ProductSections.Values.SelectMany(static section => section.Products).Concat(FindAll<DataOffer>().Where(static found => found.Message.Value <= 1).Select(static found => found.Message.Product));
        // Collects prices for one piece from products that bring only this kind of thing in the
        // same rarity: 10 tokens for 50 gems give 5. Seasonal and free products say nothing about
        // gems. A lookup returns an empty sequence for an unknown type, so the code below needs no
        // check for a missing key.
        var alone = (from product in usual
                     where product is { BuyInfo.Type: not "seasonal", Rewards.Count: 1 } && GetPrice(product) > 0
                     let other = product.Rewards[0]
                     where other.Category == reward.Category && other.Rarity == reward.Rarity
                     select (other.Type, Price: GetPrice(product) / Math.Max(1, other.Amount))).ToLookup(static other => other.Type, static other => other.Price);

        // Tokens of an animal that no product sells alone cost as much as tokens of any animal.
        var isAny = reward.IsCharacter && (reward.Type.Length == 0 || !alone.Contains(reward.Type));
        float[] prices = [.. alone[reward.Type], .. isAny ? alone[ProtoRewardExtension.Unlocked] : []];
        // Without a price there is no honest answer, so the test fails here with the place instead
        // of at Min with an empty sequence.
        Assert.True(prices.Length > 0, $"{place}: nothing sells {reward} alone, so nobody can say what the offer is worth");
        // The cheapest way to buy the thing counts, so an offer cannot look better by a comparison
        // with an expensive one.
        return reward.Amount * prices.Min();
    }

    /// <summary>All deals that trade gold and gems of players in a league, with the best discounts and bonuses.</summary>
    private IEnumerable<Deal> FindDeals(int league)
    {
        foreach (var (place, product) in Products)
        {
            var subscription = Source.ConfigStore.Subscription;
            // The discount applies only to a product that is a single chest on the subscription's
            // list, not to a bundle with a chest in it.
            var discount = product.Rewards is [{ IsChestReward: true } chest] && subscription.DiscountedChests.Contains(chest.Type) ? subscription.ChestDiscount : 0;
            // Free products and real money are no trade of gold and gems. With a discount of 0.2,
            // Trade gets a part of 0.8 to be paid.
            if (product.BuyInfo is { Type: "soft" or "hard", Price: > 0 } price)
                yield return Trade(place, price, product.Rewards, league, 1 - discount);
        }

        // Both contents of a bank are put into one list of rewards, so that one Deal shows what
        // the price brings in total.
        foreach (var (place, bank) in FindAll<PiggyBankContents>().Where(static found => found.Message.BuyInfo.Type != "sku"))
            yield return Trade(place, bank.BuyInfo, [new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = (uint)bank.Rewards.SoftCurrency }, new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = (uint)bank.Rewards.HardCurrency }], league, 1);

        // The step grows with the amount, by whole division: it is 1 below 50, 2 from 50 on and 21
        // at 1,000. Small amounts, where rounding weighs most, are all tried, and large ones in
        // steps of about two percent.
        for (var gold = 1; gold <= 10_000; gold += 1 + gold / 50)
            yield return new Deal($"configPlayer, {gold} missing gold", gold, -_config.PlayerConfig.GetGemsNeedForMissingGold(gold, league, isEconomyGroupOne: false));

        var pass = Get<PlayerBattlePass>();
        var most = _config.BattlePassRoadConfig.MaxTiersBuyAtATime;
        // Tries each run of neighbouring tiers that is as long as a purchase may be.
        for (var first = 0; first + most <= pass.FreeRoad.Count; first++)
        {
            // The points reach from the end of the tier before the run to the end of its last
            // tier. With tiers at 100, 200 and 300, the second and third together need 300 - 100 =
            // 200. The rewards below include the premium road, so the player gets the most for
            // these points.
            var points = pass.FreeRoad[first + most - 1].ScoreRequired - (first > 0 ? pass.FreeRoad[first - 1].ScoreRequired : 0);
            var rewards = pass.FreeRoad.Concat(pass.PremiumRoad).Where(tier => tier.ScoreRequired >= pass.FreeRoad[first].ScoreRequired && tier.ScoreRequired <= pass.FreeRoad[first + most - 1].ScoreRequired);
            yield return Trade($"battle-pass from {pass.FreeRoad[first].ScoreRequired}", new BuyInfo { Type = "hard", Price = (uint)_config.BattlePassRoadConfig.GetPointsCost(points) }, rewards.SelectMany(static tier => tier.Rewards.Rewards), league, 1);
        }

        // On average, half of a board is turned over before the jackpot ends it. The picks of the first board cost the least.
        var boards = Get<BlastPlan>().Boards;
        // The lowest price of one pick on any board is used for all of them, which is the best
        // case for the player.
        var pick = boards.Min(static board => board.Board.EntryCostAmount / (float)board.Board.InitialPicksAmount);
        foreach (var (number, board) in boards.Index())
        {
            // The jackpot may be at any place, so with 9 symbols it takes (9 + 1) / 2 = 5 flips on
            // average to find it. Any other symbol turns up before it in half of the games, which
            // is why the other rewards count by half.
            var flips = (board.Board.NumberOfSymbols + 1) / 2f;
            var (jackpot, others) = (GetWorth(board.Board.Jackpot, league), board.Rewards.Select(reward => GetWorth(reward, league)).ToArray());
            // Picks that are found pay for later flips. With 2 picks on the board, 1 is found on
            // average, and of 5 flips 4 must be paid.
            var picks = board.Rewards.Where(static reward => reward.IsBlastPick).Sum(static reward => reward.Amount) / 2f;
            yield return new Deal($"blast, board {number + 1} in league {league}", jackpot.Gold + others.Sum(static other => other.Gold) / 2, jackpot.Gems + others.Sum(static other => other.Gems) / 2 - (flips - picks) * pick);
        }

        // A second draw gains at most the difference between the smallest and the largest amount.
        foreach (var (place, rolls) in FindAll<ReRollSpec>())
        {
            foreach (var (name, chest) in rolls.ChestData.Values.SelectMany(static group => group.Data))
            {
                var type = Source.ConfigChest.Groups["default"].Types_[name];
                // The price is rounded down in the player's favour. It uses the first multiplier,
                // that of the cheapest draw only if the multipliers do not fall, and the league's
                // entry at league - 1.
                yield return new Deal($"{place} {name} in league {league}", Spread(type.Soft, league), Spread(type.Hard, league) - MathF.Floor(rolls.ReRollMultipliers[0] * chest.BaseValue * chest.LeagueMultiplier[league - 1]));
            }
        }

        // Even players who meet no guard must not gain more than a visit costs.
        var tower = Get<TowerPlan>();
        // Each floor brings one reward of its stage, so a stage counts as its floors times the
        // average gems of its rewards.
        var visit = tower.Stages.Sum(stage => stage.Floors * stage.Rewards.Sum(reward => GetWorth(reward, league).Gems) / stage.Rewards.Count);
        var entry = tower.Tower.EntryCosts.SelectMany(static costs => costs.List).Where(static cost => cost.Amount > 0).Min(static cost => cost.Amount);
        // Only gems are weighed here. Because the gold is 1, No_chain_of_deals reports the deal as
        // soon as a visit brings as much as the entry costs: 60 against 60 leaves 0 gems, and that
        // already fails.
        yield return new Deal("tower", 1, visit - entry);
    }

    /// <summary>
    /// Starts with the price as a negative amount and adds the average contents. A price in gems is
    /// rounded down after the discount, so 25 at a part of 0.9 costs 22, while gold keeps its
    /// fraction. Negating the unsigned price gives a signed number, so it does not wrap around.
    /// </summary>
    private Deal Trade(string place, BuyInfo price, IEnumerable<Reward> rewards, int league, float part)
    {
        var (gold, gems) = price.Type == "soft" ? (-price.Price * part, 0f) : (0f, -MathF.Floor(price.Price * part));
        foreach (var worth in rewards.Select(reward => GetWorth(reward, league)))
            (gold, gems) = (gold + worth.Gold, gems + worth.Gems);

        return new Deal($"{place} in league {league}", gold, gems);
    }

    /// <summary>The average amounts of gold and gems in a reward.</summary>
    private (float Gold, float Gems) GetWorth(Reward reward, int league)
    {
        // A currency that is not soft counts as gems.
        if (reward.IsCurrency)
            return reward.IsSoftCurrency ? (reward.Amount, 0) : (0, reward.Amount);

        // Items, animals and other things hold neither gold nor gems, so a deal gains nothing by
        // them.
        if (!reward.IsChestReward)
            return default;

        // The worth is the sum of each entry's worth times its chance: 100 gold at 0.5 and 10 gems
        // at 0.5 make 50 gold and 5 gems. An alternative is counted in place of the reward if
        // there is one. Entries can be chests again and are valued by the same method, so a pool
        // must not lead back to its own chest.
        if (_config.ChestConfig.GetGambleChestSpec(reward.Type, league) is { } gamble)
        {
            var drawn = gamble.RewardsPool.Select(entry => (Worth: GetWorth(entry.Alternative ?? entry.Reward, league), Chance: entry.Chance[0])).ToArray();
            return (reward.Amount * drawn.Sum(static entry => entry.Worth.Gold * entry.Chance), reward.Amount * drawn.Sum(static entry => entry.Worth.Gems * entry.Chance));
        }

        if (!Source.ConfigChest.Groups["default"].Types_.TryGetValue(reward.Type, out var chest))
            return default;

        // Assumes the highest multiplier of all promotions, or 1 where a promotion has none. It
        // raises only the gold, not the gems.
        var rush = FindAll<PromotionPlan>().Single().Message.Promotions.Max(static promotion => promotion.Promotion.CoinRushInstance?.ShopChestMultiplier ?? 1);
        return (reward.Amount * rush * Average(chest.Soft, league), reward.Amount * Average(chest.Hard, league));
    }

    /// <summary>
    /// Reads only the first pack of a section. Larger_packs_bring_more_for_the_same_price makes
    /// sure that no later pack has a worse rate.
    /// </summary>
    private float GetRate(string section, Func<Product, float> ofPack) => ofPack(Source.ConfigStore.ProductSections[section].Products[0]);

    /// <summary>
    /// The most that a second draw can add. A chest without this currency has an empty list and
    /// gives 0.
    /// </summary>
    private static float Spread(IReadOnlyList<ConfigChestCurrencyInterval> amounts, int league) => amounts.Count == 0 ? 0 : amounts[league - 1].Max - amounts[league - 1].Min;

    /// <summary>
    /// The middle of the league's range, so 10 to 15 gives 12.5. The 2f keeps the half, which a
    /// whole division would drop.
    /// </summary>
    private static float Average(IReadOnlyList<ConfigChestCurrencyInterval> amounts, int league) => amounts.Count == 0 ? 0 : (amounts[league - 1].Min + amounts[league - 1].Max) / 2f;

    /// <summary>The change of a player's gold and gems by a purchase.</summary>
    private sealed record Deal(string Place, float Gold, float Gems);
}
