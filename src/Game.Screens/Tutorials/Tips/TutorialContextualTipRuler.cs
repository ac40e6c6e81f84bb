/*
 * Runs the spoken tips of a beginner's match: one tip at a time is active, the lion says its text,
 * and pointers mark its targets and way. Setup has to come before StartCallback, which attaches
 * the lion's view to the gameplay screen and creates the pointers. The tips are made in the first
 * fixed update that finds a player and a running match. From then on each such update refreshes
 * the pointers, polls the tips, switches if allowed, and decides whether the lion stays.
 * _activeTipIndex links these steps, and OnDestroy removes pointers and lion.
 */
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Tutorials;
using Game.Screens.Hud;
using Game.Screens.Navigation;

namespace Game.Screens.Tutorials;

/// <summary>Tells a player who still learns the game what helps him most at the moment, one thing at a time.</summary>
public sealed partial class TutorialContextualTipRuler : GameBehaviour, IMatchRefereeObserver, IGameFixedUpdateObserver
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder MainPlayer { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    private const int None = -1;

    /// <summary>How often the tip that is shown looks after what it points at.</summary>
    private const int TicksBetweenUpdates = 6;

    /// <summary>So long it takes a tip to notice that it would help.</summary>
    private const float ShortestDelay = 0.3f;
    private const float LongestDelay = 0.5f;

    private readonly TutorialContextualTipViewController _tutorialContextualTipVC = new();
    private GameplayViewController _gameplayVC = null!;
    private DropPointers _pointers = null!;
    private WayPointer _way = null!;
    private TutorialContextualTips _config = null!;
    private Readiness[] _tips = [];
    private int _matchNumber;
    private int _activeTipIndex = None;
    private int _ticksToUpdate = TicksBetweenUpdates;
    /// <summary>
    /// Ticks since the active tip started. It runs on past the tip's duration, so that from then on
    /// any update can switch to another tip.
    /// </summary>
    private int _showingTipTicksCount;
    private int _hideLionImageTicksCount;
    private bool _isTalking;

    /// <summary>The first match knows weapons and med-kits only.</summary>
    private bool ShouldHaveConsumable => _matchNumber > 1;

    public void Setup(GameplayViewController gameplayVC, int matchNumber) => (_gameplayVC, _matchNumber) = (gameplayVC, matchNumber);

    public void FixedUpdateLoop()
    {
        // Nobody reads what is said behind a curtain.
        if (!MainPlayer.Behaviour.Exists() || Wireframe.CurrentLoadingViewController != null || GameCore.MatchReferee is not { State: MatchState.Running })
            return;

        if (_tips.Length == 0)
            Begin(MainPlayer.Behaviour.SceneObject);

        _showingTipTicksCount++;
        _way.LeadTo(_activeTipIndex == None ? null : _tips[_activeTipIndex].Tip.Way);
        if (--_ticksToUpdate <= 0)
        {
            _pointers.PointAt(_activeTipIndex == None ? [] : _tips[_activeTipIndex].Tip.Targets);
            _ticksToUpdate = TicksBetweenUpdates;
        }

        var candidate = Choose();
        // A tip keeps its place for its whole duration, even if a more urgent one is ready by
        // then. With a duration of 250 ticks, the 250th update after its start is the first that
        // may replace it.
        if (_activeTipIndex == None || _showingTipTicksCount >= GetDuration(_tips[_activeTipIndex].Tip))
            Show(candidate);

        UpdateLion();
    }

    /// <summary>Whoever is out of the match needs no tips, and nothing shall lie over his card.</summary>
    public void OnMatchEnded(MatchEndedStruct data, bool isServer)
    {
        if (!isServer)
            this.Destroy();
    }

    protected override void StartCallback()
    {
        Core.RefereeHolder.AddObserver(this);
        _config = GameCore.Config.Find<TutorialContextualTips>()!;
        _gameplayVC.AttachViewController(_tutorialContextualTipVC);
        _tutorialContextualTipVC.StandAside();
        var view = (GameplayView)_gameplayVC.View()!;
        (_pointers, _way) = (new DropPointers(view, isLionAbove: true), new WayPointer(view));
        foreach (var control in (ReadOnlySpan<SceneObject>)[view.StickerJoystick, view.ScrollerView, view.MiniMapContainer])
            control.SetActive(false);

        view.FirstConsumableButton.SetActive(ShouldHaveConsumable);
        view.SecondConsumableButton.SetActive(ShouldHaveConsumable);
    }

    protected override void OnDestroy()
    {
        if (GameCore.Enabled)
            Core.RefereeHolder.RemoveObserver(this);

        // Still null if the component is destroyed before StartCallback has run.
        _pointers?.PointAt([]);
        _way?.Dispose();
        if (_tutorialContextualTipVC.ViewSceneObject.Exists())
            _gameplayVC.DetachViewController(_tutorialContextualTipVC, static left => left.Destroy());

        base.OnDestroy();
    }

    /// <summary>
    /// Waits for the player, because the tips are set up with his object. Each tip draws its own
    /// interval, so that later looks tend to fall on different ticks.
    /// </summary>
    private void Begin(SceneObject player)
    {
        // Copies, because they remember how often they were shown in this match.
        _tips = [.. _config.GetTips(_matchNumber).Select(tip => new Readiness(tip.Copy(), ToTicksFromSeconds(float.Lerp(ShortestDelay, LongestDelay, (float)Runtime.Current.Random.NextDouble()))))];
        foreach (var tip in _tips)
            tip.Tip.Setup(player, Core.RedZoneHolder);
    }

    /// <summary>The most urgent tip that would help now.</summary>
    private int Choose()
    {
        var best = None;
        for (var i = 0; i < _tips.Length; i++)
        {
            // Look has to come first, because it also counts down: behind the priority test, less
            // urgent tips would miss ticks. Of equal priorities the earlier tip wins.
            if (_tips[i].Look() && (best == None || _tips[i].Tip.Priority > _tips[best].Tip.Priority))
                best = i;
        }

        return best;
    }

    private int GetDuration(BaseTutorialContextualTip tip) => ToTicksFromSeconds(tip.HasHideDialogCustomDelay ? tip.HideDialogCustomDelay : _config.HideDialogDelay);

    private void Show(int candidate)
    {
        if (candidate == _activeTipIndex)
        {
            // The tip's time is up, but it is still the best one. At most its text goes; it stays
            // active with its arrows, and StartTip is not called again.
            if (candidate == None || _tips[candidate].Tip.ShouldHideDialogAfterDelay)
                Say("");

            return;
        }

        _activeTipIndex = candidate;
        // Lets the next update refresh the arrows at once, since 0 becomes -1 there. Without a
        // tip, that clears them.
        _ticksToUpdate = 0;
        if (candidate == None)
        {
            Say("");
            return;
        }

        _showingTipTicksCount = 0;
        _tips[candidate].Tip.StartTip();
        Say(_tips[candidate].Tip.MessageKey);
    }

    /// <summary>
    /// An empty key arrives in every update without a tip, and only the first one after a text is
    /// passed on.
    /// </summary>
    private void Say(string key)
    {
        var isTalking = key.Length > 0;
        if (isTalking || _isTalking)
            _tutorialContextualTipVC.Say(key, isAnimated: isTalking);

        _isTalking = isTalking;
    }

    private void UpdateLion()
    {
        // Counts the ticks of silence, so that the lion can outlast his text. A new text starts
        // again at 0.
        _hideLionImageTicksCount = _isTalking ? 0 : _hideLionImageTicksCount + 1;
        _tutorialContextualTipVC.ShowLion(_hideLionImageTicksCount < _config.HideLionDelay);
    }

    /// <summary>Asks a tip now and then whether it would help.</summary>
    private sealed class Readiness(BaseTutorialContextualTip tip, int ticksBetweenLooks)
    {
        private int _ticksToLook;
        private bool _isReady;

        public BaseTutorialContextualTip Tip => tip;

        public bool Look()
        {
            // The countdown begins at 0, so the first call asks the tip. With 20 ticks between
            // looks, calls 1, 21 and 41 ask, and those between repeat an answer up to 19 calls
            // old.
            if (--_ticksToLook > 0)
                return _isReady;

            _ticksToLook = ticksBetweenLooks;
            return _isReady = tip.IsReadyToShow;
        }
    }
}
