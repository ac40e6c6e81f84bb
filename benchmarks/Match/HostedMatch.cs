using System.Numerics;
using Engine.Desktop;
using Engine.Network;
using Engine.Rendering;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Input;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Thicket;
using Thicket.Serve;
using MatchType = Game.Match.Flow.MatchType;

namespace Benchmarks.Match;

/// <summary>Matches hosted by a player's own program: the player chooses where to land, and lessons are staged around that player.</summary>
internal sealed class HostedMatch : IDisposable
{
    private const float FrameSeconds = 1f / GameConstants.TicksPerSecond;

    private readonly ManualClock _clock = new();
    private readonly MatchProgram _program;
    private readonly bool _isHeard;
    private GameNetworkServer _server = null!;
    private GameNetworkClientLocal _client = null!;
    private string _arena = "";

    /// <param name="isHeard">Whether the sound mixer is read, as by a sound device.</param>
    public HostedMatch(bool isHeard = false)
    {
        _isHeard = isHeard;
        _program = new MatchProgram(isHeadless: !isHeard, RoleOptions.Read([], hasHost: false)!, new RuntimeOptions { Headless = !isHeard, RealClock = _clock });
        if (!isHeard)
            return;

        _program.Runtime.Set<IRenderDevice>(new NullRenderDevice());
        DesktopCanvas.Install(_program.Runtime);
        Audio.Mixer.HasDevice = true;
    }

    public event Action? FrameEnded;

    public MatchReferee Referee => GameCore.MatchReferee!;

    public AudioSystem Audio => _program.Runtime.Get<AudioSystem>();

    /// <summary>Leads a player through the lobby and lands at a chosen place.</summary>
    /// <param name="mode">The game mode; the lessons are called tutorial_bot_1 and tutorial_bot_2.</param>
    /// <param name="trophies">The player's trophies.</param>
    /// <param name="landing">Returns the landing place; null to land where the match decides.</param>
    /// <param name="counts">Whether the player wins prizes, and waits in a lobby before.</param>
    /// <returns>The player's character.</returns>
    public PlayerController Begin(string mode, int trophies, Func<Vector2>? landing = null, bool counts = false)
    {
        var curtain = _isHeard ? _program.ShowLoading() : Task.CompletedTask;
        while (!curtain.IsCompleted)
            Frame();

        curtain.GetAwaiter().GetResult();
        var options = RoleOptions.Read(["--animal", "fox", "--with", $"trophies={trophies}"], hasHost: false)!;
        _server = new GameNetworkServer(LocalMetagame.CreateCluster(mode), new QuenzaRoomRemote());
        _client = new GameNetworkClientLocal(LocalMetagame.CreatePlayer(options));
        var loading = _program.Matches.CreateLocalMatch(_server, _client, mode, mode.StartsWith("tutorial", StringComparison.Ordinal) ? MatchType.TutorialMatch : counts ? _program.Matches.FindCountingType(mode) : null);
        while (!loading.IsCompleted || GameCore.MatchReferee is not { State: MatchState.Running })
        {
            // The arena is loaded on other threads, which takes real time.
            if (!loading.IsCompleted)
            {
                Thread.Sleep(1);
            }
            else if (landing != null && loading.Result.MainPlayerHolder.Behaviour is var own && own.Exists())
            {
                own.GetComponent<GameInputController>()!.AddInput(new LandingPositionInput(landing()), sendToServer: false, serverValidation: false);
                landing = null;
            }

            Frame();
        }

        _arena = GameCore.Instance!.CurrentRuleset.ArenaSceneName;
        return loading.Result.MainPlayerHolder.Behaviour!;
    }

    public void Frame()
    {
        _clock.Advance(FrameSeconds);
        _program.Runtime.Frame(FrameSeconds);
        FrameEnded?.Invoke();
    }

    public void End()
    {
        _client.Stop();
        _server.StopServer();
        _program.Matches.UnloadMatch(_arena);
        GameNetworkServer.RenewMatchId();
        Frame();
    }

    public void Dispose() => _program.Dispose();
}
