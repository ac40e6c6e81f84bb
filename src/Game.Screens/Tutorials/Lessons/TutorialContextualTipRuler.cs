using Game.Match.Flow;
using Game.Match.Simulation;
using Game.Match.Tutorials;
using Game.Screens.Hud;
using Game.Screens.Navigation;

namespace Game.Screens.Tutorials;

/// <summary>Brings the lion, and what he has to say, into a match in which a player still learns the game. <see cref="MatchLessons"/> decides what he says when.</summary>
public sealed partial class TutorialContextualTipRuler : GameBehaviour, IMatchRefereeObserver, IGameFixedUpdateObserver
{
    [Dependency] private static partial GameCore Core { get; }

    private readonly TutorialContextualTipViewController _tutorialContextualTipVC = new();
    private GameplayViewController _gameplayVC = null!;
    private MatchLessons _lessons = null!;
    private TutorialContextualTips _config = null!;
    private int _matchNumber;
    private int _hideLionImageTicksCount;

    /// <summary>The first match knows weapons and med-kits only.</summary>
    private bool ShouldHaveConsumable => _matchNumber > 1;

    public void Setup(GameplayViewController gameplayVC, int matchNumber) => (_gameplayVC, _matchNumber) = (gameplayVC, matchNumber);

    /// <summary>The lion leaves a moment after his last word.</summary>
    public void FixedUpdateLoop()
    {
        _hideLionImageTicksCount = _lessons.Place == LessonPlace.Lion ? 0 : _hideLionImageTicksCount + 1;
        _tutorialContextualTipVC.ShowLion(_hideLionImageTicksCount < _config.HideLionDelay);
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

        // The match may have taken them along.
        if (_lessons.Exists())
            _lessons.DismissLion();
        if (_tutorialContextualTipVC.ViewSceneObject.Exists())
            _gameplayVC.DetachViewController(_tutorialContextualTipVC, static left => left.Destroy());

        base.OnDestroy();
    }
}
