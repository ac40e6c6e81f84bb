/*
 * Names a benchmark after scene, mode and match type, and splits it into segments by polling the
 * referee's state each frame. Setup must come before Start, which uses the name, and before
 * LateUpdate, which reads the holder. Destroying the object closes the measurement and hands over
 * to that of the metagame.
 */
using Game.Account.Modes;
using Game.Platform.Profiling;

namespace Game.Match.Flow;

/// <summary>Measures how smoothly one match runs, separately for its lobby and the match itself, as long as its arena is loaded.</summary>
internal sealed partial class ArenaBenchmark : Behaviour
{
    private const string Lobby = "Minigame", Match = "Match";

    [Dependency] private partial BenchmarkController Benchmark { get; }

    private MatchRefereeHolder _matchRefereeHolder = null!;
    private string _name = "";
    /// <summary>
    /// Starts at PreLobby, so a referee still in that state does not count as a change.
    /// </summary>
    private MatchState _prevState = MatchState.PreLobby;

    public void Setup(MatchRefereeHolder matchRefereeHolder, string sceneName, GameModeType gameMode) =>
        (_matchRefereeHolder, _name) = (matchRefereeHolder, $"{sceneName}-{gameMode}-{matchRefereeHolder.MatchType}");

    protected override void Start()
    {
        Benchmark.End();
        Benchmark.Begin(_name);
    }

    protected override void LateUpdate()
    {
        var referee = _matchRefereeHolder.MatchReferee;
        if (!referee.Exists() || referee.State == _prevState)
            return;

        _prevState = referee.State;
        if (_prevState == MatchState.Lobby)
        {
            Benchmark.BeginSegment(Lobby, includeMainMarker: true);
        }
        else if (_prevState == MatchState.Running)
        {
            Benchmark.EndSegment(Lobby, includeMainMarker: true);
            Benchmark.BeginSegment(Match, includeMainMarker: true);
        }
    }

    protected override void OnDestroy()
    {
        // The order matters: the match's measurement is closed and sent before the next one
        // begins.
        Benchmark.End();
        Benchmark.SendTechnicalPerformanceTrackingData();
        Benchmark.Begin(BenchmarkController.Metagame);
    }
}
