using Engine.Rendering;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Tutorials;
using Game.Platform.Reporting;
using Game.Screens.Hud;
using Game.Screens.Navigation;

namespace Game.Screens.Tutorials;

/// <summary>Runs the scripted steps of a player's first match, which the player wins.</summary>
/// <remarks>It lies on the referee's object, and delayed actions of its steps end with it.</remarks>
public sealed partial class OnboardingProgressionRuler : GameBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    private const string UnknownCharacter = "unknown";

    /// <summary>Copies of the steps, because they store the state of this match.</summary>
    private OnboardingTutorialStep[] _steps = [];
    private int _step;
    private bool _isStepStarted;

    public MatchReferee Referee { get; private set; } = null!;

    public GameplayViewController Screen { get; private set; } = null!;

    public GameplayView View { get; private set; } = null!;

    /// <summary>The name of the present step; empty after the last one.</summary>
    public string CurrentStep => _step < _steps.Length ? _steps[_step].Name : "";

    public OnboardingPositionController Places { get; private set; } = null!;

    public OnboardingPlayerCollisionChecker Checker { get; private set; } = null!;

    public Camera WorldCamera => View.CameraController.GetComponent<Camera>()!;

    /// <summary>Ends the tutorial when a player skips it.</summary>
    public Action? SkipTutorialCallback { get; private set; }

    /// <summary>The new player.</summary>
    public SceneObject Player => Referee.PlayersCollection.AllInGamePlayers[0];

    public GameInventoryController Inventory => Player.GetComponent<GameInventoryController>()!;

    public HealthController Health => Player.GetComponent<HealthController>()!;

    private string CharId =>
        Referee.Exists() && Referee.PlayersCollection.AllInGamePlayers is [var player, ..] && player.GetComponent<PlayerController>() is { Profile.CharacterKey: { Length: > 0 } key } ? key : UnknownCharacter;

    public void Setup(MatchReferee referee, GameplayViewController screen, Action? skipTutorialCallback)
    {
        (Referee, Screen, SkipTutorialCallback) = (referee, screen, skipTutorialCallback);
        View = (GameplayView)screen.View()!;
        Places = Runtime.Current.Scenes.FindFirst<OnboardingPositionController>()!;
        Checker = Runtime.Current.Scenes.FindFirst<OnboardingPlayerCollisionChecker>()!;
        View.BattleStartText.SetActive(false);
        _steps = [.. GameCore.Config.Find<OnboardingTutorialSteps>()!.Steps.Select(static step => step.Copy())];
        foreach (var step in _steps)
            step.Prepare(View);
    }

    /// <summary>Runs the present step. It waits until the match runs, the player is in it, and the loading screen is gone.</summary>
    public void FixedUpdateLoop()
    {
        if (_step >= _steps.Length || Wireframe.CurrentLoadingViewController != null || Referee.State != MatchState.Running || Referee.PlayersCollection.AllInGamePlayers.Count == 0)
            return;

        var step = _steps[_step];
        if (!_isStepStarted)
        {
            _isStepStarted = true;
            step.Init(this);
            step.Start();
            Report(step);
        }
        else if (!step.IsFinished)
        {
            step.FixedUpdate();
        }
        else
        {
            step.OnFinish();
            _isStepStarted = false;
            if (++_step == _steps.Length)
                GoToFinishedState();
        }
    }

    private void GoToFinishedState()
    {
        Referee.ForceEndGameByOnboarding();
        foreach (var step in _steps)
            step.OnTutorialFinished();

        this.Destroy();
    }

    private void Report(OnboardingTutorialStep step)
    {
        if (!step.ShouldSendAnalytics)
            return;

        var charId = CharId;
        if (charId == UnknownCharacter)
            Log.Error("CharId is unknown");

        Analytics.Send(new StepBegun(step.StepName, (float)Runtime.Current.Time.RealNow, charId));
    }

    [AnalyticsEvent("OnboardingStep")]
    private sealed record StepBegun(string StepName, float TimeSinceStartup, string Character);
}
