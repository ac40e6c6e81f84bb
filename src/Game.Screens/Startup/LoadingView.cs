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
    private const float SecondsBeforeGuess = 0.3f;
    private const float SecondsOfStep = 5;
    private const float LargestGuess = 0.9f;

    [Field] private CanvasGroup _mainCanvas = null!;
    [Field] private LoadingBarView _loadingBar = null!;
    [Field] private LocalizedText _loadingMessageLabel = null!;

    private ILoadProgress? _loadProgress;
    private float _progress;
    private float _sinceProgress;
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
        GetComponent<Camera>()!.CoversScreen = false;

        // What shines through can be touched.
        (_mainCanvas.Alpha, _mainCanvas.BlocksRaycasts) = (1, false);
        _animation = _mainCanvas.TweenFade(0, DismissSeconds).Ease(Ease.OutSine).OnComplete(() => completion?.Invoke());
    }

    protected override void Update()
    {
        if (Runtime.Current.Time.UnscaledNow >= _nextTip)
            ShowNextTip();

        // Nothing goes on while the player is told why.
        if (_loadProgress != null && Controller?.GetTopMostViewController() == Controller)
            ShowProgress(_loadProgress.LoadProgress);
    }

    /// <summary>A long step tells nothing until it is done; meanwhile the bar goes on by itself, ever more slowly.</summary>
    private void ShowProgress(float progress)
    {
        _sinceProgress = _progress == progress ? _sinceProgress + Runtime.Current.Time.UnscaledDelta : 0;
        _progress = progress;
        var guess = 1 - MathF.Exp(-MathF.Max(_sinceProgress - SecondsBeforeGuess, 0) / SecondsOfStep);
        _loadingBar.SetPercentage(MathF.Max(_loadingBar.GetPercentage(), progress + (1 - progress) * LargestGuess * guess));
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
