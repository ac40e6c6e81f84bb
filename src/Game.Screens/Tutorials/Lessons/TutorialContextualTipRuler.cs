using Game.Match.Flow;
using Game.Match.Simulation;
using Game.Match.Tutorials;
using Game.Screens.Hud;
using Game.Screens.Navigation;

namespace Game.Screens.Tutorials;

/// <summary>Adds the lion with his lessons to the first matches of a player. <see cref="MatchLessons"/> decides when they show.</summary>
public sealed partial class TutorialContextualTipRuler : GameBehaviour, IMatchRefereeObserver, IGameFixedUpdateObserver
{
    [Dependency] private static partial GameCore Core { get; }

    private readonly TutorialContextualTipViewController _tutorialContextualTipVC = new();
    private GameplayViewController _gameplayVC = null!;
    private MatchLessons _lessons = null!;
    private TutorialContextualTips _config = null!;
    private int _matchNumber;
    private int _hideLionImageTicksCount;

    /// <summary>Whether to show the buttons for consumables. In the first match there are only weapons and med-kits.</summary>
    private bool ShouldHaveConsumable => _matchNumber > 1;

    public void Setup(GameplayViewController gameplayVC, int matchNumber) => (_gameplayVC, _matchNumber) = (gameplayVC, matchNumber);

    /// <summary>Hides the lion some ticks after his last text.</summary>
    public void FixedUpdateLoop()
    {
        _hideLionImageTicksCount = _lessons.Place == LessonPlace.Lion ? 0 : _hideLionImageTicksCount + 1;
        _tutorialContextualTipVC.ShowLion(_hideLionImageTicksCount < _config.HideLionDelay);
    }

    /// <summary>Removes the lion when the player is out of the match, since he would cover the result.</summary>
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
        foreach (var control in (ReadOnlySpan<SceneObject>)[view.StickerJoystick, view.ScrollerView, view.MiniMapContainer])
            control.SetActive(false);

        view.FirstConsumableButton.SetActive(ShouldHaveConsumable);
        view.SecondConsumableButton.SetActive(ShouldHaveConsumable);
        _lessons = view.Lessons;
        _lessons.Bring(_tutorialContextualTipVC, _config.GetTips(_matchNumber));
    }

    protected override void OnDestroy()
    {
        if (GameCore.Enabled)
            Core.RefereeHolder.RemoveObserver(this);

        // The match may have destroyed them already.
        if (_lessons.Exists())
            _lessons.DismissLion();
        if (_tutorialContextualTipVC.ViewSceneObject.Exists())
            _gameplayVC.DetachViewController(_tutorialContextualTipVC, static left => left.Destroy());

        base.OnDestroy();
    }
}
