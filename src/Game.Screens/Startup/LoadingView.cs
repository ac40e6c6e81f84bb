using Engine.Ui;
using Game.Platform.Loading;
using Game.Platform.Texts;
using Game.Screens.Navigation;

namespace Game.Screens.Startup;

/// <summary>Covers the screen while there is nothing else to see yet.</summary>
public sealed partial class LoadingView : CanvasView
{
    private const float DismissSeconds = 0.3f;

    [Field] private CanvasGroup _mainCanvas = null!;
    [Field] private LoadingBarView _loadingBar = null!;
    [Field] private LocalizedText _loadingMessageLabel = null!;

    private ILoadProgress? _loadProgress;
    private Tween _animation;

    /// <summary>Shows the text of a key below the bar.</summary>
    public void SetupLoadingMessage(string key) => _loadingMessageLabel.Key = key;

    /// <summary>Names what the bar follows.</summary>
    public void SetupLoadProgress(ILoadProgress progress) => _loadProgress = progress;

    /// <summary>Fades out; what happens to the view afterwards is up to the caller.</summary>
    public void DismissWithAnimation(Action? completion)
    {
        _animation.Kill();
        _mainCanvas.Alpha = 1;
        _animation = _mainCanvas.TweenFade(0, DismissSeconds).Ease(Ease.OutSine).OnComplete(() => completion?.Invoke());
    }

    protected override void Update()
    {
        if (_loadProgress != null)
            _loadingBar.SetPercentage(_loadProgress.LoadProgress);
    }

    protected override void OnDestroy()
    {
        _animation.Kill();
        base.OnDestroy();
    }
}
