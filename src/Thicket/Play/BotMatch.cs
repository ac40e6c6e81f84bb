using System.Diagnostics;
using Engine.Network;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Thicket.Serve;

namespace Thicket.Play;

/// <summary>A server program without players that runs matches of bots at full speed.</summary>
internal class BotMatch : IDisposable
{
    private const float FrameSeconds = 1f / GameConstants.TicksPerSecond;

    private readonly ManualClock _clock = new();
    private readonly MatchProgram _program;
    private GameNetworkServer _server = null!;
    private string _arena = null!;

    /// <param name="setup">Determines the folders of its files.</param>
    public BotMatch(RuntimeOptions? setup = null)
    {
        _program = new MatchProgram(isHeadless: true, RoleOptions.Read([], hasHost: false)!, (setup ?? new RuntimeOptions()) with { SkipsPresentation = true, RealClock = _clock });
        _program.Runtime.Set(new SimulatedNetwork(() => _clock.Seconds, seed: 1).CreateTransport());
    }

    public MatchReferee Referee { get; private set; } = null!;

    /// <summary>The names of all modes.</summary>
    public string[] Modes => [.. _program.Runtime.Get<AssetDatabase>().Load<RulesetsData>("RulesetsData")!.Rulesets.Select(static ruleset => ruleset.RulesetName)];

    /// <summary>Creates the next match and lets the lobby fill with bots.</summary>
    public void Begin(string mode)
    {
        Load(mode);
        Referee.OnFirstPlayerConnects(initialScore: 0, estimatedSeconds: 5);
        while (Referee.State == MatchState.Lobby)
            Frame();
    }

    /// <summary>Creates the next match up to its empty lobby.</summary>
    /// <param name="mode">The name of the game mode.</param>
    /// <param name="onFrame">Called with the duration of each frame in milliseconds.</param>
    public void Load(string mode, Action<double>? onFrame = null)
    {
        _program.PrepareMatch();
        _server = new GameNetworkServer(CreateCluster(mode), new QuenzaRoomRemote());
        _server.StartServer(port: 1, isLocal: true);
        Referee = _program.Matches.CreateServerMatch(_server);
        var loading = _program.Matches.LoadServerMatch(Referee, mode);
        while (!loading.IsCompleted)
        {
            var start = Stopwatch.GetTimestamp();
            Frame();
            onFrame?.Invoke(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }

        _arena = loading.GetAwaiter().GetResult();
    }

    /// <summary>Removes the match after the time that players take to read the results.</summary>
    public void End()
    {
        while (Referee.State is MatchState.Finish)
            Frame();

        _server.StopServer();
        _program.Matches.UnloadMatch(_arena);
        GameNetworkServer.RenewMatchId();
        Frame();
    }

    protected virtual IClusterServerInterface CreateCluster(string mode) => LocalMetagame.CreateCluster(mode);

    public void Frame()
    {
        _clock.Advance(FrameSeconds);
        _program.Runtime.Frame(FrameSeconds);
    }

    /// <summary>Stores the profile of this match, so that later programs compile its methods from their start on.</summary>
    public void KeepProfile() => _program.KeepMatchProfile();

    public void Dispose() => _program.Dispose();
}
