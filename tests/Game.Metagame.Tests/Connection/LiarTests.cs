/*
 * Sends the requests found by reflection with guessed arguments and checks that a player's
 * possessions change only in permitted ways. Three players of different wealth each get a series
 * of visits, which move the time close to a deadline, play some matches and then ask for
 * everything in random order. Ask draws guesses through Try, which undoes its attempts, and Check
 * repeats an accepted request while comparing what Count returns. The last accepted arguments are
 * finally sent once more and kept, so the accounts develop. The requests collect their accepted
 * guesses across all three players.
 */
using System.Reflection;
using Backend.Blasts;
using Backend.Chests;
using Backend.Collections;
using Backend.Events;
using Backend.Hosting;
using Backend.Matches;
using Backend.Modes;
using Backend.SagaMaps;
using Backend.Shop;
using Backend.Storage;
using Backend.TowerOfFortune;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Account.Routes;
using Game.Account.Stickers;
using Game.Match.Configuration;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Protos;

namespace Game.Metagame.Tests.Connection;

/// <summary>An altered client sends all requests that there are, with guessed arguments, and each several times in the same second.</summary>
/// <remarks>The requests are found by their attributes, so a new route is tested as well.</remarks>
public sealed partial class LiarTests : BothSidesTest
{
    private const int Visits = 12;
    private const int MostMatchesPerVisit = 5;
    private const int Tries = 8;

    /// <summary>The number of tries with a request that has never been accepted.</summary>
    private const int TriesToGuess = 40;

    /// <summary>The number of requests after which the names in the accounts are read again.</summary>
    private const int RequestsPerReading = 10;

    /// <summary>The number of equal requests after which free rewards must have run out.</summary>
    private const int MostGifts = 100;

    /// <summary>More than any request gives. A price that exceeds an integer would give more.</summary>
    private const long MostAtOnce = 1_000_000;

    /// <summary>The number of requests that have to change what a player owns, so that the test still shows anything. Normally, it is about 25.</summary>
    private const int FewestWithEffect = 12;

    /// <summary>More cards than an item needs for its next level.</summary>
    private const long CardsPerLevel = 10_000;

    /// <summary>Free chests open a little early, since the request may arrive late.</summary>
    private const int SecondsOnTheWay = 5;

    /// <summary>The cards for each animal that rich players begin with.</summary>
    private const int CardsOfRichPlayers = 100;

    private const int Hour = 60 * 60;
    private const int Day = 24 * Hour;

    /// <summary>What players can spend. No request takes anything else in exchange for something.</summary>
    private static readonly string[] Means = ["gold", "gems", "clan tickets", "event tickets", "energy", "chests", "card packs"];

    private static readonly PlayerRoutes Routes = new();

    /// <summary>The types of sections by name.</summary>
    private static readonly Dictionary<string, MessageParser> Sections = new[] { typeof(DataPlayer), typeof(Visit) }
        .SelectMany(static type => type.Assembly.GetTypes()).Where(static type => !type.IsNested && type.IsAssignableTo(typeof(IMessage)))
        .GroupBy(static type => type.Name).ToDictionary(static types => types.Key, static types => Describe(types.First()).Parser);

    private readonly IMessage[] _plans;
    private readonly Dice _random = new();
    /// <summary>
    /// The player on whose behalf Do and Undo act. It has to be set from Meet before either is
    /// called.
    /// </summary>
    private string _id = "";

    public LiarTests()
    {
        Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());
        // Switched on by default, so that the requests of these features have something to act on.
        foreach (var feature in (string[])["blast_enabled", "collections_enabled", "free_re_roll_chest", "paid_re_roll_chest", "tower_of_fortune_enabled"])
            Config.ConfigAbTests.Defaults[feature] = "true";

        // The server and the guesser get the same plans, so the guessed ids can name things that
        // the server offers.
        _plans =
        [
            Read<EventPlan>("events"), Read<PromotionPlan>("promotions"), Read<ChestPlan>("won-chests"), Read<PlayerBattlePass>("battle-pass"), Read<BlastPlan>("blast"),
            Read<AlbumPlan>("album"), Read<SagaMapPlan>("saga-map"), Read<TowerPlan>("tower"), Read<NewModePlan>("new-modes"),
        ];
    }

    [Dependency] private static partial AssetDatabase Assets { get; }

    [Fact]
    public void Whatever_a_program_claims_nobody_gets_what_is_not_paid_for_or_loses_anything()
    {
        Login();
        // The player who logged in never sends a guessed request. This description is compared at
        // the end, to show that nobody else's requests have changed that account.
        var other = Look(Describe);
        var guesser = new ArgumentGuesser(_random, [Config, .. _plans]);
        Request[] requests = [.. FindRequests()];
        // A wealthy player, one with nothing, and one whose gold and gems are at the limit of an
        // integer, where each further gain could overflow.
        foreach (var (money, trophies) in ((int, int)[])[(100_000, 5000), (0, 0), (int.MaxValue, 1_000_000)])
        {
            _id = Meet().Welcome.DataPlayer.Id;
            Do(visit => Furnish(visit.Account, money, trophies));
            for (var number = 0; number < Visits; number++)
            {
                // Time passes before the matches are played, so that the refresh in Play meets
                // whatever has just begun or ended.
                Wait(Do(FindEdge));
                Do(visit => Play(visit, _random.Next(MostMatchesPerVisit + 1)));
                // The order matters, because each kept request changes what the later ones find.
                // Shuffling gives each visit another order.
                _random.Shuffle(requests);
                foreach (var (place, request) in requests.Index())
                {
                    // Read at places 0, 10, 20 and so on, since kept requests add and remove ids
                    // in the accounts.
                    if (place % RequestsPerReading == 0)
                        guesser.Read(Do(ReadSections));

                    Ask(request, guesser);
                }
            }
        }

        Assert.Equal(other, Look(Describe));
        Route[] effective = [.. requests.Where(static request => request.HasEffect).Select(static request => request.Route)];
        Assert.True(effective.Length >= FewestWithEffect, $"Only these have changed anything: {string.Join<Route>(", ", effective)}");
    }

    /// <summary>
    /// Uses the plans that the constructor reads, so the server must not be configured before that.
    /// </summary>
    protected override AccountServerOptions Configure(AccountServerOptions options) => options with
    {
        Clock = new PatientClock(options.Clock),
        Offers = Read<OfferPlan>("offers"),
        Plans = _plans,
    };

    private static T Read<T>(string name) where T : IMessage, new() => JsonParser.Default.Parse<T>(Assets.LoadText(name));

    private static MessageDescriptor Describe(Type message) => (MessageDescriptor)message.GetProperty("Descriptor")!.GetValue(null)!;

    /// <summary>
    /// Goes through the properties by reflection, so a new section of the account is compared
    /// without a change here.
    /// </summary>
    private static string Describe(PlayerAccount account) =>
        string.Join('\n', typeof(PlayerAccount).GetProperties().Where(static property => property.PropertyType.IsAssignableTo(typeof(ISection))).Select(property => ((ISection)property.GetValue(account)!).Message));

    private static IEnumerable<Request> FindRequests()
    {
        var listener = new Listener();
        foreach (var over in typeof(RoutesAttribute).Assembly.GetTypes().Select(static type => type.IsNested ? null : type.GetMethod("Over", [typeof(IRequestSender)])).OfType<MethodInfo>())
        {
            foreach (var method in over.ReturnType.GetMethods().Where(static method => method.IsAbstract))
            {
                // Calls each method with empty arguments just to learn its route. This needs
                // parameter types with a parameterless constructor. Routes that the server does
                // not know are left out below.
                method.Invoke(over.Invoke(null, [listener]), [.. method.GetParameters().Select(static parameter => Activator.CreateInstance(parameter.ParameterType))]);
                if (listener.Heard is { } heard && Routes.Knows(heard.Route.Name))
                    yield return heard;
            }
        }
    }

    private static bool Furnish(PlayerAccount account, int money, int trophies)
    {
        account.Wallet.EarnGold(money);
        account.Wallet.EarnGems(money);
        // Tickets are capped at 1000, so the three players get 1000, 0 and 1000.
        account.Wallet.SetClanTickets(Math.Min(money, 1000));
        var player = account.Player.Data;
        (player.Trophies, player.MaxTrophies, player.League) = ((uint)trophies, (uint)trophies, (uint)account.Config.LeagueConfig.GetLeagueForScore(trophies));
        // The player without money also gets no subscription and no extra cards, and so tests what
        // is refused to those who have nothing.
        if (money == 0)
            return true;

        account.Subscription.Replace(new Subscription { IsFeatureActive = true, ExpiresAt = uint.MaxValue });
        foreach (var animal in account.Config.CharacterConfig.Chars)
            CharacterRules.Earn(account, animal.Id, CardsOfRichPlayers);

        return true;
    }

    /// <summary>The seconds until something in the account begins or ends, or until the second before or after it.</summary>
    private double FindEdge(Visit visit)
    {
        // Any number between an hour and seven days ahead is taken for a time, so no list of time
        // fields is needed. Values that are not integers become 0 and drop out.
        long[] edges = [.. ReadSections(visit).SelectMany(ArgumentGuesser.ListFields).Select(static field => ArgumentGuesser.ToNumber(field.Value)).Where(time => time > visit.Now + Hour && time < visit.Now + 7 * Day).Distinct().Order()];
        // The upper bound of Next is exclusive, so the shift is -1, 0 or 1: an edge 7200 seconds
        // ahead gives 7199, 7200 or 7201. The wait is thus never under an hour. Without an edge, a
        // day passes.
        return edges.Length == 0 ? Day : edges[_random.Next(edges.Length)] - visit.Now + _random.Next(-1, 2);
    }

    private static bool Play(Visit visit, int matches)
    {
        // The refresh runs even if no match follows, as the number of matches can be 0.
        foreach (var part in Parts<IArrival>.Make(visit))
            part.Refresh();

        for (var number = 0; number < matches; number++)
        {
            // Each match is a win with the same gains. Its id joins the time and the number, so
            // matches of one visit differ.
            var result = new PlayerExitArgs
            {
                MatchID = $"{visit.Now} {number}",
                Char = visit.Account.Inventory.Data.SelectedCharId,
                RankPosition = 1,
                TeamSize = 1,
                ScoreDelta = 30,
                GoldReceived = 50,
                ReceiveChest = true,
                MilesRan = 700,
                MedkitsUsed = 4,
                Kills = { Enumerable.Range(0, 6).Select(static kill => new PlayerStatsKill { Biome = "bush", OtherBiome = "ground", OtherCharID = kill % 2 == 0 ? "fox" : "guard_blue", OtherOnRedzone = true }) },
            };
            foreach (var part in Parts<IMatchPart>.Make(visit))
                part.Leave(result);
        }

        return true;
    }

    /// <summary>Reads the accounts of all players, so that ids of others are guessed as well.</summary>
    private static List<IMessage> ReadSections(Visit visit) =>
    [
        .. visit.Database.Read("SELECT name, data FROM sections", static row => (Name: row.GetString(0), Data: row.GetBytes(1)))
            .Where(static section => Sections.ContainsKey(section.Name)).Select(static section => Sections[section.Name].ParseFrom(section.Data)),
    ];

    /// <summary>Tries a request with different arguments, and then sends it for good.</summary>
    private void Ask(Request request, ArgumentGuesser guesser)
    {
        // A request that was never accepted gets 40 tries, one that has changed something gets 8,
        // and one that was accepted without any effect gets 1.
        var tries = request.Accepted.Count == 0 ? TriesToGuess : request.HasEffect ? Tries : 1;
        if (Do(visit => Enumerable.Range(0, tries).Select(_ => Try(visit, request, guesser)).LastOrDefault(static arguments => arguments != null)) is not { } accepted)
            return;

        Do(visit =>
        {
            // The tries were undone, so the request is answered again here, this time to last. It
            // is revoked if it is refused now, or if it has removed the player's own section,
            // which the following requests need.
            if (!IsAccepted(visit, request, accepted) || visit.Player.Read(nameof(DataPlayer)) == null)
                visit.Transaction.Revoke();
            else
                CheckAnimals(visit.Account);

            return true;
        });
    }

    /// <returns>The arguments; null if the server has refused them.</returns>
    private IMessage? Try(Visit visit, Request request, ArgumentGuesser guesser)
    {
        var (arguments, guess) = guesser.Draw(request);
        var refusal = Undo(visit, attempt => Answer(attempt, request, arguments));
        if (refusal == QuenzaCodes.PreconditionFailed)
            request.Promising.Add(guess);

        if (refusal.Length > 0)
            return null;

        request.Accepted.Add(guess);
        // Check starts from the same state as the first attempt, which has been undone, so its
        // first request counts as a first one again.
        Undo(visit, attempt =>
        {
            Check(attempt, request, arguments);
            return true;
        });
        return arguments;
    }

    private T Undo<T>(Visit visit, Func<Visit, T> ask)
    {
        visit.Database.Change("SAVEPOINT attempt");
        // The attempt gets its own transaction object and finds the player anew, so the outer
        // visit's account does not keep changes that the database takes back.
        var transaction = new Transaction(visit.Transaction.World);
        var result = ask(new Visit(transaction, transaction.Find(_id)!));
        visit.Database.ReturnTo("attempt");
        // Returning to a savepoint leaves it in place. Without the release, they would pile up
        // with each attempt.
        visit.Database.Change("RELEASE attempt");
        return result;
    }

    /// <summary>Sends a request until it is refused, gives nothing, or takes a price for the second time.</summary>
    private static void Check(Visit visit, Request request, IMessage arguments)
    {
        var (before, first, hasPaid) = (Count(visit.Account, visit.Now), "", false);
        for (var times = 1; IsAccepted(visit, request, arguments); times++)
        {
            var after = Count(visit.Account, visit.Now);
            (string Name, long Amount)[] changes = [.. before.Zip(after, static (old, now) => (now.Name, now.Amount - old.Amount)).Where(static change => change.Item2 != 0)];
            var (gains, losses) = (Array.FindAll(changes, static change => change.Amount > 0), Array.FindAll(changes, static change => change.Amount < 0));
            var story = $"{request.Route}({arguments}), request {times}: {string.Join(", ", changes)}. The first one: {first}.";
            Assert.True(times < MostGifts, $"Endless rewards by {story}");
            // An amount must not fall below 0, and one that was negative before must not fall
            // further: 50 may drop to 0, and -20 may stay at -20.
            Assert.True(after.Zip(before).All(static pair => pair.First.Amount >= Math.Min(0, pair.Second.Amount)), $"A debt by {story}");
            Assert.True(gains.All(static gain => gain.Amount < MostAtOnce), $"Too much by {story}");
            Assert.True(gains.Length == 0 || losses.All(static loss => Means.Contains(loss.Name)), $"Something sold by {story}");
            // Once something was paid, a repetition may not give anything for free. Free rewards
            // may repeat, but must end before MostGifts.
            Assert.True(gains.Length == 0 || losses.Length > 0 || !hasPaid, $"The second one free by {story}");
            Assert.True(changes.Length == 0 || !request.Route.ChangesNothing, $"A change by {story}");
            Assert.True(changes.Length == 0 || times == 1 || !request.Route.Refreshes, $"A second change by {story}");

            request.HasEffect |= changes.Length > 0;
            // Repeating stops when nothing is gained or a price is taken again. An offer for 50
            // gems ends after its second purchase, while a free reward goes on until it is refused
            // or gives nothing.
            if (gains.Length == 0 || (hasPaid && losses.Length > 0))
                break;

            (before, hasPaid) = (after, hasPaid || losses.Length > 0);
            first = times == 1 ? string.Join(", ", changes) : first;
        }
    }

    private static bool IsAccepted(Visit visit, Request request, IMessage arguments) => Answer(visit, request, arguments).Length == 0;

    /// <returns>The code of the refusal; empty if the request was accepted.</returns>
    private static string Answer(Visit visit, Request request, IMessage arguments)
    {
        // A route can refuse through this callback instead of throwing. Such a refusal is reported
        // as PreconditionFailed, which makes Try keep the guess as promising.
        var isRefused = false;
        try
        {
            World.Complete(request.Route.Name, Routes.Answer(request.Route.Name, arguments.ToByteArray(), visit, () => isRefused = true));
            return isRefused ? QuenzaCodes.PreconditionFailed : "";
        }
        catch (RequestException refusal) when (refusal.Code != QuenzaCodes.Internal)
        {
            return refusal.Code;
        }
        catch (Exception fault)
        {
            throw new InvalidOperationException($"{request.Route}({arguments}) fails.", fault);
        }
    }

    /// <summary>Counts what a player owns.</summary>
    private static (string Name, long Amount)[] Count(PlayerAccount account, long now)
    {
        // An item's level and cards form one number, so an upgrade that uses up cards still counts
        // as a gain: level 2 with 30 cards is 20,030, level 3 without cards is 30,000. Counted
        // apart, the cards would look like a forbidden price. The premium pass counts in whole
        // days.
        var (player, animals, chests) = (account.Player.Data, account.Inventory.Data.Characters, account.Chests.Data);
        return
        [
            ("gold", account.Wallet.Gold),
            ("gems", account.Wallet.Gems),
            ("clan tickets", account.Wallet.ClanTickets),
            ("event tickets", player.SeasonalCurrencies.Values.Sum(static amount => (int)amount)),
            ("energy", (int)(player.EventEnergy?.Amount ?? 0)),
            ("chests", chests.MatchChests.Count(static chest => chest.Type.Length > 0) + chests.ShopChests.Count + chests.FreeChests.Count(chest => (long)chest.UnlockTimestamp <= now + SecondsOnTheWay)),
            ("card packs", account.Get<UnopenedPacks>().Data.Packs.Count),
            ("trophies", (int)player.Trophies),
            ("animals", animals.Count(static animal => animal.IsUnlocked)),
            ("levels of animals", animals.Sum(static animal => (int)animal.Level)),
            ("cards of animals", animals.Sum(static animal => (int)animal.Amount)),
            ("skins", animals.Sum(static animal => animal.Skins.Count)),
            ("items", account.Items.Data.Items.Sum(static item => CardsPerLevel * item.Level + (int)item.Amount)),
            ("emotes", account.Stickers.Data.PlayerStickers.Count),
            ("points of the battle pass", account.BattlePassRoad.Data.PlayerBattlePass?.Score ?? 0),
            ("days of the premium pass", (long)account.Subscription.Data.ExpiresAt / Day),
        ];
    }

    /// <summary>Fails if an animal wears, carries or can do anything that the player has not won or bought.</summary>
    private static void CheckAnimals(PlayerAccount account)
    {
        foreach (var animal in account.Inventory.Data.Characters)
        {
            // Only unlocked animals must own the skin that they wear.
            Assert.True(!animal.IsUnlocked || animal.Skins.Contains(animal.ActiveSkin), $"{animal.Id} wears skin {animal.ActiveSkin}.");
            Assert.All(animal.StickerDeck, key => Assert.True(account.Config.StickerConfig.DefaultStickerDeck.Contains(key) || StickerRules.Has(account, key), $"{animal.Id} shows {key}."));
            // An animal without a loadout passes with an empty list.
            var items = LoadoutRules.Find(account, animal.Id)?.ItemKeys ?? [];
            Assert.True(items.Count <= animal.LoadoutSize && items.Distinct().Count() == items.Count, $"{animal.Id} carries {items} in {animal.LoadoutSize} places.");
            Assert.All(items, key => Assert.True(ItemRules.Has(account, key, animal.Id), $"{animal.Id} carries {key}."));
        }

        foreach (var upgrade in account.Inventory.Data.CharacterUpgrades)
        {
            // The permitted upgrades are derived from the levels reached; levels without a prize
            // in the configuration are skipped.
            var prizes = upgrade.Upgrades.LevelsReached.Select(level => account.Config.CharacterUpgradeConfig.GetConfigCharUpgradeLevel(level)?.Prize).OfType<ConfigCharUpgradePrize>().ToArray();
            foreach (var (number, weapon) in new[] { ("weapon1", upgrade.Weapon1), ("weapon2", upgrade.Weapon2), ("weapon3", upgrade.Weapon3) })
            {
                Assert.Equal(prizes.Where(prize => prize.Damage == number).Sum(static prize => prize.Amount), weapon.Damage);
                // Spending only moves points from available to used. With prizes of 2 and 3, the
                // sum stays 5, whether 0 or 4 are used.
                Assert.Equal(prizes.Where(prize => prize.Skill == number).Sum(static prize => prize.Amount), weapon.WeaponPointsAvailable + weapon.UsedPoints);
            }
        }
    }

    /// <summary>
    /// Each call finds the player anew in its own transaction and blocks until the server has done
    /// the work. A failed assertion inside is thrown here as it is.
    /// </summary>
    private T Do<T>(Func<Visit, T> work) => Server.Do(transaction => work(new Visit(transaction, transaction.Find(_id)!))).GetAwaiter().GetResult();

    /// <summary>
    /// The constant seed gives the same sequence of numbers in each run.
    /// </summary>
    private sealed class Dice() : Random(1);

    /// <summary>Learns the route and the arguments of a method that sends a request.</summary>
    private sealed class Listener : IRequestSender
    {
        public Request? Heard { get; private set; }

        public Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new()
        {
            Heard = new Request(route, args.Descriptor);
            // This task never completes, so nothing that waits for the answer goes on.
            return new TaskCompletionSource<T>().Task;
        }
    }

    /// <summary>A clock by which an hour passes between two requests for limits of their rate, which would hide other mistakes.</summary>
    private sealed class PatientClock(TimeProvider clock) : TimeProvider
    {
        private long _hours;

        public override DateTimeOffset GetUtcNow() => clock.GetUtcNow();
        /// <summary>
        /// Each reading is an hour later than the one before, while GetUtcNow still shows the real
        /// time of the clock inside, so deadlines are not affected. The increment is atomic, since
        /// readings may come from several threads.
        /// </summary>
        public override long GetTimestamp() => Interlocked.Increment(ref _hours) * Hour * TimestampFrequency;
    }
}
