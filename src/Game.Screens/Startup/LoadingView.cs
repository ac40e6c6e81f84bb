using Engine.Rendering;
using Engine.Ui;
using Game.Platform.Loading;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Startup;

/// <summary>Covers the screen while there is nothing else to see yet.</summary>
public sealed partial class LoadingView : CanvasView
{
    private const float DismissSeconds = 0.3f;
    private const double TextsDelay = 0.3;

    /// <summary>Shorter waits need no bar.</summary>
    private const float SecondsBeforeBar = 1;

    /// <summary>The bar never stands: in so many seconds it does two thirds of what is left, whatever is reported.</summary>
    private const float SecondsToCreep = 5;

    /// <summary>How much of what is left it can do in that way. As much of the bar is for what is reported, since something may follow of which nobody tells.</summary>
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

    /// <summary>Names what the bar follows.</summary>
    public void SetupLoadProgress(ILoadProgress progress) => _loadProgress = progress;

    /// <summary>Says what the player waits for, in place of the tips; they come back with an empty key.</summary>
    public void Explain(string textKey)
    {
        _nextTip = textKey.Length > 0 ? double.PositiveInfinity : 0;
        if (textKey.Length > 0)
            _loadingMessageLabel.Key = textKey;
    }

    /// <summary>Fades out; what happens to the view afterwards is up to the caller.</summary>
    public void DismissWithAnimation(Action? completion)
    {
        _animation.Kill();
        _isLeaving = true;
        GetComponent<Camera>()!.CoversScreen = false;

        // What shines through can be touched.
        (_mainCanvas.Alpha, _mainCanvas.BlocksRaycasts) = (1, false);
        _animation = _mainCanvas.TweenFade(0, DismissSeconds).Ease(Ease.OutSine).OnComplete(() => completion?.Invoke());
    }

    /// <summary>The program begins with a loading screen before there is a game that could show one, and the player sees but one wait.</summary>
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

        // Nothing goes on while the player is told why.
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

    /// <summary>The first screen of the program may be there before its texts are.</summary>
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
