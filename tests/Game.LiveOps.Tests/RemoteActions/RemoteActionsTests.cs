/*
 * Runs the rules engine against a local server and checks which actions follow an event. The test
 * class plays the engine's partners: it supplies the fields for criteria, carries out actions,
 * logs analytics and can be the popup tool. Begin publishes rules, creates the engine and waits
 * for the first download; Tell then sends an event. Actions run in later frames, so Frames has to
 * come between Tell and a look at _done, while _reports holds the analytics events.
 */
using Game.Account.RemoteActions;
using Game.LiveOps.Popups;
using Game.LiveOps.RemoteActions;
using Game.Platform.Device;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Google.Protobuf;

namespace Game.LiveOps.Tests.RemoteActions;

[Trait("Starts", "servers")]
public sealed class RemoteActionsTests : RuntimeTest, ILiveOpsCriteriaFieldFetcher, ILiveOpsActionExecutor, IAnalyticsLogger, IPopupTool
{
    /// <summary>
    /// Rules are polled every 10 seconds, which is why tests jump by 11. A rule with null settings,
    /// such as 4, stays on; 9 is switched off.
    /// </summary>
    private const string Switches = """{"enabled": true, "apiToken": "pass", "enablePollingOfGetRules": true, "timeToPollGetRulesInSeconds": 10, "rules": {"4": null, "9": {"enabled": false}}}""";

    private readonly LocalServer _server = new();
    private readonly List<string> _done = [];
    private readonly List<string> _reports = [];
    private RemoteActionsEngine? _engine;

    /// <summary>
    /// The interface demands these events, but no test raises them, so subscribers are not kept.
    /// </summary>
    public event Action<string>? OnPopupShowSuccess { add { } remove { } }
    public event Action<string, string>? OnPopupShowError { add { } remove { } }

    private static string Path => $"/api/v1/bundles/{BuildInfo.Data!.BundleIdentifier}/rules";

    public override void Dispose()
    {
        // The engine ends before the server, so that it does not go on asking a server that has
        // gone.
        _engine?.Dispose();
        _server.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Rules_answer_an_event_in_their_order_and_one_alone_unless_others_go_with_it()
    {
        // A cat is no fox, so rule 1 fails and rule 2 becomes the one that runs alone. Rule 3
        // would need a turn of its own and is passed over; rule 4 is composable and goes along.
        // Rule 9 is composable too, but the switches turn it off.
        Begin("""
            {
                "triggers": [{"id": 1, "event_name": "Won", "rules": [
                    {"id": 1, "criteria": [{"id": 1}], "action": {"id": 1}},
                    {"id": 2, "action": {"id": 2}},
                    {"id": 3, "action": {"id": 3}},
                    {"id": 4, "action": {"id": 4}},
                    {"id": 9, "action": {"id": 5}}
                ]}],
                "criteria": [{"id": 1, "operation": ["!event.animal", "$EQ", "fox"]}],
                "actions": [
                    {"id": 1, "type": "huge"}, {"id": 2, "type": "league", "payload": "{\"by\": \"$!event.animal$\", \"of\": \"$~name$\", \"all\": \"$*names$\", \"no\": \"$~nobody$\"}"}, {"id": 3, "type": "scheduled"},
                    {"id": 4, "type": "ctx_gold", "composable": true}, {"id": 5, "type": "never", "composable": true}
                ]
            }
            """);
        Tell("Won", ("animal", "cat"));
        // Sending the event only queues the answer; actions do not run inside the caller's call.
        Assert.Empty(_done);
        Frames(2);
        // Placeholders are replaced together with their quotes where the value is a list or
        // missing, giving an array or null. Text is escaped, so the quote from Fetch and the
        // backslash from FetchArray leave the payload valid JSON.
        Assert.Equal(["""league {"by": "cat", "of": "\"}", "all": ["a\\","b"], "no": null} 2""", "ctx_gold  4"], _done);
        // Rule 3 is absent from the report, because it was passed over once rule 2 had been
        // chosen.
        Assert.Equal(
            """{"1" : {"CriteriaMatch":false,"RuleEnabled":true},"2" : {"CriteriaMatch":true,"RuleEnabled":true},"4" : {"CriteriaMatch":true,"RuleEnabled":true},"9" : {"CriteriaMatch":true,"RuleEnabled":false}}""",
            Assert.Single(_reports, static report => report.StartsWith("ra:eligible-rules")).Split('|')[1]);
    }

    [Fact]
    public void What_comes_once_a_day_stays_away_after_a_restart_as_well()
    {
        // The criterion holds only while the count of action 7 for the current day is 0, so the
        // first run shuts the rule until the next day.
        const string Rules = """
            {
                "triggers": [{"event_name": "Won", "rules": [{"id": 1, "criteria": [{"id": 1}], "action": {"id": 7}}]}],
                "criteria": [{"id": 1, "operation": ["!counter.days.0.actions.7", "$EQ", 0]}],
                "actions": [{"id": 7, "type": "liveops-popup", "payload": "{\"popupId\": \"hat\"}"}]
            }
            """;
        // The popup tool has to be in place before the rules arrive, since their popups are
        // announced for download at once.
        Runtime.Set<IPopupTool>(this);
        Begin(Rules);
        Assert.Equal(["download hat"], _done);
        Tell("Won");
        Frames(2);
        _engine!.Dispose();
        // The disposed engine must not hear this event; otherwise "hat" would appear twice.
        Tell("Won");
        Begin(Rules);
        Tell("Won");
        Frames(2);
        // The second engine announces the download again but does not show the popup, so the count
        // has outlived the first engine.
        Assert.Equal(["download hat", "hat", "download hat"], _done);
    }

    [Fact]
    public void What_happens_in_a_match_is_answered_after_it_in_its_order_over_several_frames()
    {
        // Repeat writes nine copies with # replaced by 0 to 8, so event "Kill3" leads to action 3.
        Begin($$$"""
            {
                "triggers": [{{{Repeat("""{"event_name": "Kill#", "rules": [{"id": 1, "action": {"id": #}}]}""")}}}],
                "actions": [{{{Repeat("""{"id": #, "type": "huge"}""")}}}]
            }
            """);
        var session = Runtime.Get<PlayerPreferencesVolatile>();
        session.InGameplay = true;
        for (var n = 0; n < 9; n++)
            Tell($"Kill{n}");

        Frames(3);
        Assert.Empty(_done);
        session.InGameplay = false;
        Frames(3);
        // After three frames some actions have run but not all nine, which shows that the work is
        // spread over frames.
        Assert.InRange(_done.Count, 1, 8);
        Frames(5);
        Assert.Equal(Enumerable.Range(0, 9).Select(static n => $"huge  {n}"), _done);

        static string Repeat(string text) => string.Join(',', Enumerable.Range(0, 9).Select(n => text.Replace("#", $"{n}")));
    }

    [Fact]
    public void Rules_that_bring_about_their_own_events_end()
    {
        // Each action that is carried out sends "Done", and rule 1 answers "Done" with another
        // action, so it would feed itself for ever. It also listens to events that the engine
        // sends about its own work.
        Begin("""
            {
                "triggers": [
                    {"event_name": "ra:eligible-rules", "rules": [{"id": 1, "action": {"id": 1}}]}, {"event_name": "ra:rule-action-executed-1", "rules": [{"id": 1, "action": {"id": 1}}]},
                    {"event_name": "Done", "rules": [{"id": 1, "action": {"id": 1}}]}, {"event_name": "Won", "rules": [{"id": 2, "action": {"id": 2}}]}
                ],
                "actions": [{"id": 1, "type": "huge"}, {"id": 2, "type": "league"}]
            }
            """);
        Tell("Won");
        Frames(60);
        Assert.Equal(["league  2", "huge  1"], _done);
        // After 11 seconds rule 1 may answer again, and again only once.
        Frames(1, seconds: 11);
        Tell("Done");
        Frames(60);
        Assert.Equal(["league  2", "huge  1", "huge  1"], _done);
    }

    [Fact]
    public void Changed_rules_hold_with_the_next_look_and_mistakes_keep_the_last_ones()
    {
        Begin("""{"triggers": [{"event_name": "Won", "rules": [{"action": {"id": 1}}]}], "actions": [{"id": 1, "type": "old"}]}""");
        // A lone brace is not valid JSON, so the download fails and the old rules still answer the
        // next event.
        _server.Answers[Path] = "{";
        LookAgain();
        Tell("Won");
        Frames(2);
        _server.Answers[Path] = """{"triggers": [{"event_name": "Won", "rules": [{"action": {"id": 2}}]}], "actions": [{"id": 2, "type": "new"}]}""";
        LookAgain();
        Tell("Won");
        Frames(2);
        Assert.Equal(["old  1", "new  2"], _done);

        // The client does not repeat a request that the server has refused as wrong.
        _server.Answers.Remove(Path);
        LookAgain();
        var asked = _server.Asked.Count;
        Frames(5, seconds: 11);
        // Game time does not move the network; this real pause gives a request that was wrongly
        // sent the time to reach the server.
        Thread.Sleep(50);
        Assert.Equal(asked, _server.Asked.Count);
    }

    [Fact]
    public void Counts_are_saved_now_and_then_and_whoever_looks_for_mistakes_hears_how_long_it_took()
    {
        Begin("{}", """{"enabled": true, "apiToken": "pass", "analyticsSettings": {"enableDebug": true, "sendSaveCountersEvents": true}}""");
        Assert.True(_engine!.SaveCounters());
        // A second save straight after the first is turned down.
        Assert.False(_engine.SaveCounters());
        Assert.Equal(2, _reports.Count(static report => report.StartsWith("ra:counter-save")));
    }

    /// <summary>Each member of a document is replaced by every kind of value that does not belong there.</summary>
    [Fact]
    public void Nonsense_in_a_document_stops_no_other_rule()
    {
        string[] nonsense = ["null", "-1", "1e999", "99999999999", "true", "\"\"", "\"$\"", "\"$LENGTH\"", "[]", "[[]]", "[null, 3, \"x\"]", "{}", "{\"id\": {}}", $"\"{new string('$', 5000)}\""];
        string[] members = ["\"id\": 1", "\"event_name\": \"Lost\"", "\"rules\": [{\"id\": 1, \"criteria\": [{\"id\": 1}], \"action\": {\"id\": 1}}]", "\"criteria\": [{\"id\": 1}]", "{\"id\": 1}", "\"action\": {\"id\": 1}",
            "\"operation\": [\"!event.a\", \"$GT\", \"~name\"]", "\"!event.a\"", "\"$GT\"", "\"~name\"", "\"type\": \"huge\"", "\"payload\": \"{}\"", "\"composable\": false"];
        const string Bad = """{"id": 1, "event_name": "Lost", "rules": [{"id": 1, "criteria": [{"id": 1}], "action": {"id": 1}}]}""";
        const string Criterion = """{"id": 1, "operation": ["!event.a", "$GT", "~name"]}""";
        const string Action = """{"id": 1, "type": "huge", "payload": "{}", "composable": false}""";
        // Polling is switched off, so that no download replaces the rules that the loop hands
        // over.
        Begin("{}", Switches.Replace("true, \"timeTo", "false, \"timeTo"));
        foreach (var member in members)
        {
            foreach (var value in nonsense)
            {
                // A member with a key keeps the key and loses only its value: "id": 1 becomes
                // "id": null. Anything else, such as {"id": 1} or "$GT", is replaced whole, which
                // is why the first character is checked as well.
                var spoilt = member.Contains(": ") && member[0] == '"' ? member[..(member.IndexOf(':') + 1)] + value : value;
                // The spoilt text stands both as a trigger and as a rule beside rule 7. Rule 7
                // stays intact and its action is composable, so it must run whether or not the
                // spoilt rule does.
                var rules = ApiConfig.Parse($$$"""
                    {
                        "triggers": [{{{Bad.Replace(member, spoilt)}}}, {"event_name": "Won", "rules": [{{{Bad.Replace(member, spoilt)}}}, {"id": 7, "criteria": [{"id": 7}], "action": {"id": 7}}]}],
                        "criteria": [{{{Criterion.Replace(member, spoilt)}}}, {"id": 7, "operation": ["!event.a", "$EQ", "1"]}],
                        "actions": [{{{Action.Replace(member, spoilt)}}}, {"id": 7, "type": "good", "composable": true}]
                    }
                    """);
                _engine!.Take(rules);
                Frames(1, seconds: 11);
                // Cleared after the frame, because that frame may still carry out actions of the
                // round before.
                _done.Clear();
                Tell("Lost", ("a", "1"));
                Tell("Won", ("a", "1"));
                Frames(2);
                Assert.Contains(_done, static done => done.StartsWith("good"));
            }
        }

        // Bad documents are expected input, so they may be logged, but not as errors.
        Assert.DoesNotContain(Logged, static entry => entry.Type >= LogType.Error);
    }

    /// <summary>
    /// This text would end a JSON string and its object early if it were inserted without escaping.
    /// </summary>
    public CriteriaField? Fetch(string name) => name == "name" ? CriteriaField.OfText("\"}") : null;
    public IReadOnlyList<CriteriaField>? FetchArray(string name) => name == "names" ? [CriteriaField.OfText("a\\"), CriteriaField.OfText("b")] : null;
    public IMessage? AutoFetch(string name) => null;

    void ILiveOpsActionExecutor.ExecuteLiveOpsAction(string actionType, string payload, int actionId)
    {
        _done.Add($"{actionType} {payload} {actionId}");
        // Sending an event from within an action is what lets rules set each other off.
        Tell("Done");
    }

    /// <summary>
    /// Only the parameter "rules" is kept, behind a bar; for events without it nothing follows the
    /// bar.
    /// </summary>
    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed) => _reports.Add($"{eventId}|{parameters.GetValueOrDefault("rules")}");

    void IPopupTool.ShowPopup(string popupId, string? impression) => _done.Add(popupId);
    void IPopupTool.UpdatePopupList(IReadOnlyList<string> popupIds) => _done.Add($"download {string.Join(' ', popupIds)}");
    public bool IsPopupDownloaded(string popupId) => true;

    private void Begin(string rules, string switches = Switches)
    {
        // The answer has to be there before the engine is created, or its first request would be
        // refused.
        _server.Answers[Path] = rules;
        Runtime.Get<GameAnalytics>().AddLogger(this);
        _reports.Clear();
        _engine = new RemoteActionsEngine(this, this, "ann", switches, _server.Address);
        WaitForRules();
    }

    private void LookAgain()
    {
        _reports.Clear();
        Frames(1, seconds: 11);
        WaitForRules();
    }

    /// <summary>Waits until the download of the rules has ended, successfully or not.</summary>
    private void WaitForRules()
    {
        // Frames of zero seconds let the engine work while the real download runs, without
        // bringing the next poll closer.
        Assert.True(SpinWait.SpinUntil(() => { Frames(1, seconds: 0); return _reports.Exists(static report => report.StartsWith("ra:get-rules")); }, TimeSpan.FromSeconds(60)));
        _reports.Clear();
    }

    private void Tell(string name, params (string Key, string Value)[] parameters) =>
        Runtime.Get<GameAnalytics>().SendEvent(name, parameters.ToDictionary(static pair => pair.Key, static pair => pair.Value));
}
