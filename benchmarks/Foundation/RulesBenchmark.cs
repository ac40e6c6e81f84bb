using BenchmarkDotNet.Attributes;
using Game.Account.RemoteActions;
using Game.LiveOps.RemoteActions;
using Game.Platform.Reporting;
using Google.Protobuf;
using Protos;

namespace Benchmarks.Foundation;

/// <summary>
/// The cost that live-ops rules add to an analytics event: to an event that no rule concerns, and to an event for which 200 rules are checked.
/// </summary>
/// <remarks>The run without rules gives the cost of the event itself.</remarks>
[MemoryDiagnoser]
public class RulesBenchmark
{
    private const int Rules = 200;

    /// <summary>An event that is not written to disk, which would take most of the time.</summary>
    private const string Won = "ra:won";

    private const string Lost = "ra:lost";

    private readonly OrderedDictionary<string, string> _parameters = new() { ["place"] = "2", ["character"] = "lion" };
    private readonly string _folder = Path.Combine(Path.GetTempPath(), $"rules-{Guid.NewGuid():N}");
    private readonly Game _game = new();
    private Runtime _runtime = null!;
    private Runtime.Scope _scope;
    private RemoteActionsEngine? _engine;
    private GameAnalytics _analytics = null!;

    [Params(false, true)]
    public bool HasRules { get; set; }

    [GlobalSetup]
    public void Setup()
    {
        _runtime = new Runtime(new RuntimeOptions { PersistentFolder = _folder });
        _scope = _runtime.Enter();
        _analytics = _runtime.Get<GameAnalytics>();
        if (!HasRules)
            return;

        _engine = new RemoteActionsEngine(_game, _game, "ann", """{"enabled": true, "apiToken": "pass"}""", "");
        var rules = Enumerable.Range(1, Rules).Select(static id => $$"""{"id": {{id}}, "criteria": [{"id": 1}, {"id": 2}], "action": {"id": 1} }""");
        _engine.Take(ApiConfig.Parse($$"""
            {
                "triggers": [{"id": 1, "event_name": "{{Won}}", "rules": [{{string.Join(',', rules)}}]}],
                "criteria": [{"id": 1, "operation": ["~player_profile.trophies", "$GEQ", "200"]}, {"id": 2, "operation": ["!event.character", "$EQ", "fox"]}],
                "actions": [{"id": 1, "type": "huge"}]
            }
            """));
    }

    [GlobalCleanup]
    public void Cleanup()
    {
        _engine?.Dispose();
        _scope.Dispose();
        _runtime.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Benchmark]
    public void EventOfNoRule() => _analytics.SendEvent(Lost, _parameters);

    [Benchmark]
    public void EventOfManyRules()
    {
        // Rules are checked once per frame, so the next event needs a new one.
        _runtime.Frame(1 / 60.0);
        _analytics.SendEvent(Won, _parameters);
    }

    private sealed class Game : ILiveOpsCriteriaFieldFetcher, ILiveOpsActionExecutor
    {
        private readonly DataPlayer _player = new() { Trophies = 240 };

        public CriteriaField? Fetch(string name) => null;
        public IReadOnlyList<CriteriaField>? FetchArray(string name) => null;
        public IMessage? AutoFetch(string name) => _player;

        public void ExecuteLiveOpsAction(string actionType, string payload, int actionId)
        {
        }
    }
}
