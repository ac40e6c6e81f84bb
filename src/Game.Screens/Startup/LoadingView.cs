using Engine.Rendering;
using Engine.Ui;
using Game.Platform.Loading;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Startup;

/// <summary>The loading screen.</summary>
public sealed partial class LoadingView : CanvasView
{
    private const float DismissSeconds = 0.3f;
    private const double TextsDelay = 0.3;

    /// <summary>Seconds until the progress bar appears, so that short waits show none.</summary>
    private const float SecondsBeforeBar = 1;

    /// <summary>Seconds in which the bar fills about two thirds of the rest by itself, so that it never stands still.</summary>
    private const float SecondsToCreep = 5;

    /// <summary>
    /// Share of the rest that the bar may fill by itself. Reported progress fills the same share of the whole bar, since unreported work may follow.
    /// </summary>
    private const float LargestShare = 0.9f;

    private const float SecondsToFill = 0.06f;

    [Field] private CanvasGroup _mainCanvas = null!;
    [Field] private LoadingBarView _loadingBar = null!;
    [Field] private LocalizedText _loadingMessageLabel = null!;

    private ILoadProgress? _loadProgress;
    private float _progress;
    private float _seconds;
    private bool _isLeaving;
    private Tween _animation;
    private TipsController? _tips;
    private double _nextTip;

    /// <summary>Sets the progress that the bar follows.</summary>
    public void SetupLoadProgress(ILoadProgress progress) => _loadProgress = progress;

    /// <summary>Shows a text that says what the player is waiting for, in place of the tips. An empty key brings the tips back.</summary>
    public void Explain(string textKey)
    {
        _nextTip = textKey.Length > 0 ? double.PositiveInfinity : 0;
        if (textKey.Length > 0)
            _loadingMessageLabel.Key = textKey;
    }

    /// <summary>Fades out. The callback then decides what happens to the view.</summary>
    public void DismissWithAnimation(Action? completion)
    {
        _animation.Kill();
        _isLeaving = true;
        GetComponent<Camera>()!.CoversScreen = false;

        // Once the screen beneath shines through, the player can touch it.
        (_mainCanvas.Alpha, _mainCanvas.BlocksRaycasts) = (1, false);
        _animation = _mainCanvas.TweenFade(0, DismissSeconds).Ease(Ease.OutSine).OnComplete(() => completion?.Invoke());
    }

    /// <summary>Takes over the progress and tip of another loading screen, such as the splash, so that the player sees only one.</summary>
    protected override void OnEnable()
    {
        var first = Runtime.Current.Scenes.FindAll<LoadingView>().FirstOrDefault(other => other != this && !other._isLeaving);
        if (!first.Exists())
            return;

        (_seconds, _progress, _tips, _nextTip) = (first._seconds, first._progress, first._tips, first._nextTip);
        (_loadingMessageLabel.Tokens, _loadingMessageLabel.Key) = (first._loadingMessageLabel.Tokens, first._loadingMessageLabel.Key);
    }

    protected override void Update()
    {
        if (Runtime.Current.Time.UnscaledNow >= _nextTip)
            ShowNextTip();

        // The bar stands still while a message explains a problem.
        if (Controller?.GetTopMostViewController() == Controller)
            ShowProgress(Runtime.Current.Time.UnscaledDelta);
    }

    private void ShowProgress(float seconds)
    {
        var reported = (_loadProgress?.LoadProgress ?? 0) * LargestShare;
        var (goal, pace) = _isLeaving ? (1, SecondsToFill) : (reported + (1 - reported) * LargestShare, SecondsToCreep);
        _progress = MathF.Max(reported, _progress + MathF.Max(0, goal - _progress) * (1 - MathF.Exp(-seconds / pace)));
        _seconds += seconds;
        if (!_isLeaving)
            _loadingBar.SceneObject.SetActive(_seconds >= SecondsBeforeBar);

        _loadingBar.SetPercentage(_progress);
    }

    protected override void OnDestroy()
    {
        _animation.Kill();
        base.OnDestroy();
    }

    /// <summary>Shows the next tip. At the very start of the program its texts may not be loaded yet.</summary>
    private void ShowNextTip()
    {
        if (_tips == null || _tips.Tips.Count == 0)
            _tips = new TipsController("loading_message_");

        var tip = _tips.FetchTip();
        _nextTip = Runtime.Current.Time.UnscaledNow + (tip.Key.Length > 0 ? TipsController.DurationToShowTipInSeconds : TextsDelay);
        if (tip.Key.Length > 0)
            (_loadingMessageLabel.Tokens, _loadingMessageLabel.Key) = (tip.Tokens, tip.Key);
    }
}
