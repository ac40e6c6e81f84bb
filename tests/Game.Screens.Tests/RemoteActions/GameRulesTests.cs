/*
 * Drives the live-ops rules from both ends: the field values that rules can read, and the offers
 * that their actions request. The constructor registers the test itself as an analytics logger and
 * answers both offer routes with Offer, so _events and _requests record what the game does.
 * Actions run either directly through the executor or through a RemoteActionsEngine that reacts to
 * analytics events. Offers arrive asynchronously, which is why the tests wait before they read the
 * two lists.
 */
using System.Reflection;
using System.Runtime.CompilerServices;
using Game.Account.Characters;
using Game.Account.RemoteActions;
using Game.LiveOps.RemoteActions;
using Game.Metagame.Shop;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.RemoteActions;
using Google.Protobuf;
using Protos;

namespace Game.Screens.Tests.RemoteActions;

/// <summary>The fields and events that the game gives to live-ops rules, and the actions that it carries out for them.</summary>
public sealed class GameRulesTests : ScreenTest, IAnalyticsLogger
{
    private readonly List<string> _events = [];
    /// <summary>
    /// Holds type and suffix, separated by a space, in the order of the requests. Its length also
    /// numbers the offers, so "offer 2" belongs to the second entry.
    /// </summary>
    private readonly List<string> _requests = [];

    public GameRulesTests()
    {
        Assert.NotNull(Account);
        Runtime.Get<GameAnalytics>().AddLogger(this);
        // These offers have no suffix, so their entries end with the separating space, as in "huge
        // ".
        Answer("metagame.offerHandler.getLiveopsOffer", args => Offer(((GetLiveopsOfferArgs)args).Type, ""));
        Answer("metagame.offerHandler.getContextualOffer", args => Offer(((GetContextualOfferArgs)args).Type, ((GetContextualOfferArgs)args).Suffix));
    }

    [Fact]
    public void Offers_get_the_place_that_their_action_names_and_scheduled_ones_stand_beside_each_other()
    {
        CharacterRules.Earn(Account, "lion", 1);
        CharacterRules.Select(Account, "lion");
        var game = Executor();
        game.ExecuteLiveOpsAction("huge", "", 1);
        // The suffixKey names a field, not the suffix itself: player_char.selected.name is looked
        // up and gives "lion". The 7 comes back as the offer's ContextualOfferId.
        game.ExecuteLiveOpsAction("ctx_hat", """{"suffixKey": "player_char.selected.name"}""", 7);
        game.ExecuteLiveOpsAction("scheduled", "", 2);
        game.ExecuteLiveOpsAction("scheduled", "", 3);
        // An empty type and parameters that are not JSON must both be dropped without an exception
        // or a request.
        game.ExecuteLiveOpsAction("", "", 4);
        game.ExecuteLiveOpsAction("ctx_hat", "no JSON", 5);
        // The field is found, but its value is not a string. The exception reaches the caller
        // directly and leaves no request behind.
        Assert.Throws<InvalidCastException>(() => game.ExecuteLiveOpsAction("ctx_hat", """{"suffixKey":"mot_live"}""", 6));
        Wait(1);
        Assert.Equal(["huge ", "ctx_hat lion", "scheduled ", "scheduled "], _requests);
        Assert.Equal(["OfferCreated", "OfferCreated", "OfferCreated"], _events);
        var shop = Runtime.Get<MetagameShopCache>();
        Assert.Equal(("offer 1", "offer 2", "7"), ($"{shop.HugeOffer}", $"{shop.ContextualOffer}", shop.ContextualOffer!.ContextualOfferId));
        // Both scheduled offers remain although they share a type, while the huge and the
        // contextual offer each have a place of their own. Sorting makes the order in the cache
        // irrelevant.
        Assert.Equal(["offer 3", "offer 4"], shop.ScheduledOffers.Select(static offer => $"{offer}").Order());
    }

    [Fact]
    public void A_request_that_breaks_holds_up_no_other_offer()
    {
        var (requests, asked) = (new OfferRequests(), 0);
        requests.Add(static async () =>
        {
            // The failure comes a frame later, so it happens while the request is already running
            // and not within Add.
            await GameTask.NextFrame();
            throw new FormatException("broken");
        });
        // The first pass queues a request right behind the broken one, the second a request after
        // the queue has had time to empty. Both must run.
        for (var i = 1; i <= 2; i++)
        {
            requests.Add(async () => asked++);
            Wait(1);
            Assert.Equal(i, asked);
        }
    }

    [Fact]
    public void Rules_know_the_player_by_the_names_of_his_values()
    {
        CharacterRules.Earn(Account, "lion", 1);
        CharacterRules.Select(Account, "lion");
        CharacterRules.Find(Account, "lion")!.Trophies = 40;
        Account.Player.Data.Trophies = 300;
        // Without events the energy and the points must read -1 and the remaining time must be
        // empty.
        Account.Events.Data.Events.Clear();
        PlayerPreferences.SetContextualOfferAppeared("42");
        var fields = new CustomFieldFetcher();
        // This fetcher knows custom fields by a leading "~", while the CustomFieldFetcher beneath
        // it is asked without that sign.
        var values = new CriteriaFieldFetcher(fields, new Silence());
        (string Name, string? Value)[] expected =
        [
            ("~player_char.selected.trophies", "40"), ("~player_char.selected.name", "lion"), ("~player.energyAmount", "-1"), ("~player.accumulatedEventPoints", "-1"), ("~player.eventRemainingTime", ""),
            ("~offer_appeared_today.42", "True"), ("~offer_appeared_today.", "False"), ("~environment", "production"), ("~player_profile.trophies", "300"), ("~char_lion.trophies", "40"), ("~char_lion9.trophies", "40"),
            ("~char_.trophies", null), ("~Player.energyAmount", null), ("~player_profile.externalAccounts", null), ("~player_inventory.selectedCharId", "lion"),
        ];
        // Pairs each name with its value so that a failure shows the field. A missing value stays
        // null and differs from an empty text. Names are case-sensitive, as "Player.energyAmount"
        // shows, and "char_lion9" still finds the lion.
        Assert.Equal(expected, expected.Select(field => (field.Name, values.Fetch(field.Name, null)?.ToString())));
        Assert.Contains("skin_lion_0", fields.FetchArray("player_inventory.skins")!.Select(static skin => $"{skin}"));

        // Minutes are rounded, with halves going to the even neighbour: 90 seconds are 1.5 and
        // give 2, 150 are 2.5 and also give 2, 210 are 3.5 and give 4.
        foreach (var (seconds, minutes) in (ReadOnlySpan<(int, double)>)[(90, 2), (150, 2), (210, 4)])
        {
            Account.Events.Replace(new DataEvents { Events = { new Event { Id = "e", Type = "event_single", EndsAt = (ulong)(PlayerPreferences.CurrentTime() + seconds), Duration = 1000, Score = 12 } } });
            Assert.Equal((minutes, 12.0), (fields.Fetch("player.eventRemainingTime")!.Value, fields.Fetch("player.accumulatedEventPoints")!.Value));
        }
    }

    /// <summary>Each rule requests an offer, whose arrival is an event again.</summary>
    [Fact]
    public void A_rule_on_every_event_of_the_game_neither_loops_nor_floods()
    {
        // Loads the assemblies so that the search below finds their event types, and runs their
        // module initializers even if no test has used them yet.
        foreach (var assembly in (ReadOnlySpan<string>)["Game.Platform", "Game.Match", "Game.Metagame", "Game.Screens"])
            RuntimeHelpers.RunModuleConstructor(Assembly.Load(assembly).ManifestModule.ModuleHandle);

        string[] names =
        [
            .. AppDomain.CurrentDomain.GetAssemblies().Where(static assembly => assembly.GetName().Name!.StartsWith("Game.", StringComparison.Ordinal)).SelectMany(static assembly => assembly.GetTypes())
                .Select(static type => type.GetCustomAttribute<AnalyticsEventAttribute>()?.Name).OfType<string>().Distinct(),
            "ra:eligible-rules", "ra:actions-executed", "ra:get-rules-success", "ra:operation-type-mismatch", "ra:error-missing-criteria", "ra:error-malformed-criteria", "ra:counter-save", "ra:rule-action-executed-1",
        ];
        // The lower bound keeps the test honest: if the search found hardly any names, the flood
        // below would prove nothing.
        Assert.InRange(names.Length, 150, 1000);
        using var engine = new RemoteActionsEngine(new CustomFieldFetcher(), Executor(), "ann", """{"enabled": true, "apiToken": "pass"}""", "");
        // Every event triggers three rules. Rule 1 names criterion 9, which is not defined, so its
        // "huge" offer must never be requested. Rules 2 and 3 have no criteria and can run. NAME
        // is replaced for each event.
        const string Trigger = """{"event_name": "NAME", "rules": [{"id": 1, "criteria": [{"id": 1}, {"id": 2}, {"id": 9}], "action": {"id": 1}}, {"id": 2, "action": {"id": 2}}, {"id": 3, "action": {"id": 3}}]}""";
        engine.Take(ApiConfig.Parse($$"""
            {
                "triggers": [{{string.Join(',', names.Select(static name => Trigger.Replace("NAME", name)))}}],
                "criteria": [{"id": 1, "operation": ["1"]}, {"id": 2, "operation": ["1", "$LT", "a"]}],
                "actions": [{"id": 1, "type": "huge"}, {"id": 2, "type": "scheduled", "composable": true}, {"id": 3, "type": "ctx_hat", "composable": true}]
            }
            """));
        // With at least 150 names this sends 450 events or more, besides those that the engine and
        // the arriving offers cause.
        for (var times = 0; times < 3; times++)
        {
            foreach (var name in names)
                Runtime.Get<GameAnalytics>().SendEvent(name, new Dictionary<string, string>());
        }

        Wait(8);
        // Each of the two runnable actions has made just one request, in spite of all events.
        // Sorting hides which came first.
        Assert.Equal(["ctx_hat ", "scheduled "], _requests.Order());

        // After an hour, no further events or requests come by themselves.
        Wait(3600);
        // The counts are taken after a quiet hour and compared after a second one, so anything
        // that keeps triggering itself would show as growth.
        var (events, requests) = (_events.Count, _requests.Count);
        Wait(3600);
        Assert.Equal((events, requests), (_events.Count, _requests.Count));
    }

    /// <summary>
    /// Keeps only the event's name. The tests compare names and counts, not parameters.
    /// </summary>
    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed) => _events.Add(eventId);

    private static RemoteActionExecutorDelegator Executor() => new(new MetagameContextualOfferRemoteExecutor(new CustomFieldFetcher()), new MetagameLiveOpsOfferRemoteExecutor());

    private IMessage Offer(string type, string suffix)
    {
        // Added before the product is built, so the count used in its Id starts at 1.
        _requests.Add($"{type} {suffix}");
        return new DataOfferBundle
        {
            Expiration = (ulong)(PlayerPreferences.CurrentTime() + 1000),
            Offers = { new DataOffer { Product = new Product { Id = $"offer {_requests.Count}", Rewards = { new Protos.Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 5 } }, BuyInfo = new BuyInfo { Type = "hard", Price = 1 } } } },
        };
    }

    /// <summary>
    /// A fixed time and a fixed random number, so that fetched values do not depend on the moment
    /// or on chance.
    /// </summary>
    private sealed class Silence : ICriteriaContext
    {
        public long Now => 0;
        public double GetRandom() => 0;
    }
}
