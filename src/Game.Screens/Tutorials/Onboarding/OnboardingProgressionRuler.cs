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

/// <summary>Leads a new player through his first match step by step, and lets him win it.</summary>
/// <remarks>It lives on the referee, and whatever its steps have put off ends with it.</remarks>
public sealed partial class OnboardingProgressionRuler : GameBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    private const string UnknownCharacter = "unknown";

    /// <summary>Copies, because they remember how far this match is.</summary>
    private OnboardingTutorialStep[] _steps = [];
    private int _step;
    private bool _isStepStarted;

    public MatchReferee Referee { get; private set; } = null!;

    public GameplayViewController Screen { get; private set; } = null!;

    public GameplayView View { get; private set; } = null!;

    /// <summary>What the player is about to learn; nothing once he is through.</summary>
    public string CurrentStep => _step < _steps.Length ? _steps[_step].Name : "";

    public OnboardingPositionController Places { get; private set; } = null!;

    public OnboardingPlayerCollisionChecker Checker { get; private set; } = null!;

    public Camera WorldCamera => View.CameraController.GetComponent<Camera>()!;

    /// <summary>What follows when somebody who knows the game leaves the rest out.</summary>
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
    }

    /// <summary>Nothing can end a match before it runs, and there is nobody to teach before the player has come and can see something.</summary>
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
