using System.Numerics;
using Engine.Ui;
using Game.Platform.Clock;
using Game.Platform.Reporting;
using Game.Platform.Texts;

namespace Game.Screens.Widgets;

/// <summary>A countdown with a ticking clock.</summary>
public partial class ClockBannerView : UiBehaviour
{
    [Dependency] private partial GameAnalytics Analytics { get; }

    private const float TickSeconds = 0.35f;
    private const float PauseSeconds = 0.65f;

    /// <summary>Upper limit of plausible times, in seconds: nothing in the game ends later than in 60 days.</summary>
    private const long LongestPlausibleSeconds = 60 * 24 * 60 * 60;

    [Part] private RectTransform? _pointer;
    [Part] private Text _label = null!;

    private Action? _expiredAction;
    private string _ui = "";
    private string _product = "";
    private int _reportsLeft;
    private Tween _animation;
    private long? _shown;

    /// <summary>The end of the countdown, in the game's own time. Without it, the text is empty.</summary>
    [Bind] public partial DateTime ExpirationTime { get; set; }

    [Field] public partial bool Animated { get; set; } = true;

    /// <summary>Key of a text before the time; empty for none.</summary>
    [Field, TextKey] public partial string Key { get; set; } = "";

    /// <summary>Raised once when the time is up.</summary>
    [Field] public ObjectEvent OnExpired { get; private set; } = new();

    public void SetExpirationTime(DateTime expiration, Action? onExpired) => (ExpirationTime, _expiredAction) = (expiration, onExpired);

    /// <summary>Reports ends to analytics that are implausibly far away, until the element shows anew.</summary>
    /// <param name="ui">The name of the screen with the countdown.</param>
    /// <param name="product">The name of the product that ends.</param>
    public void SetAnalytics(string ui, string product, int mostReports) => (_ui, _product, _reportsLeft) = (ui, product, mostReports);

    /// <summary>Returns the seconds that are left; false if no countdown is running.</summary>
    protected virtual bool GetSecondsLeft(out long totalSeconds)
    {
        totalSeconds = ExpirationTime == default ? 0 : (long)(ExpirationTime - AppDateTime.UtcNow).TotalSeconds;
        if (totalSeconds > LongestPlausibleSeconds && _reportsLeft > 0)
        {
            _reportsLeft--;
            Report(totalSeconds);
        }

        return ExpirationTime != default;
    }

    protected override void OnEnable()
    {
        _reportsLeft = 0;

        // The language may have changed while the element was hidden.
        ShowAnew();
        Localization.LanguageChanged += ShowAnew;
        OnAnimatedChanged();
    }

    protected override void OnDisable()
    {
        Localization.LanguageChanged -= ShowAnew;
        StopPlay();
    }

    protected override void Update()
    {
        if (!GetSecondsLeft(out var left) || left == _shown)
            return;

        _shown = left;
        if (left >= 1)
        {
            _label.Value = Write(left);
            return;
        }

        // The callback may set the next end at once.
        var expired = _expiredAction;
        _expiredAction = null;
        End();
        expired?.Invoke();
        OnExpired.Invoke();
    }

    /// <summary>Runs when the time is up, and stops the countdown.</summary>
    protected virtual void End() => ExpirationTime = default;

    /// <summary>
    /// Updates the text at once. An element that a list reuses would otherwise show the time of another item for a frame. The end is raised later.
    /// </summary>
    protected void ShowAnew()
    {
        _shown = null;
        if (IsActiveAndEnabled && GetSecondsLeft(out var left))
            _label.Value = left >= 1 ? Write(left) : "";
    }

    private string Write(long left)
    {
        var time = TimeTexts.PrettyStringFromSeconds(left);
        return Key.Length > 0 ? $"{Localize(Key)} {time}" : time;
    }

    private static long UnixSeconds(DateTime time) => new DateTimeOffset(DateTime.SpecifyKind(time, DateTimeKind.Utc)).ToUnixTimeSeconds();

    partial void OnAnimatedChanged()
    {
        if (Animated)
            StartPlay();
        else
            StopPlay();
    }

    /// <summary>Updates the text also if the seconds that are left are the same as before.</summary>
    partial void OnExpirationTimeChanged()
    {
        if (ExpirationTime != default)
            ShowAnew();
    }

    private void Report(long secondsLeft) =>
        Analytics.Send(new ImplausibleEnd(_ui, _product, UnixSeconds(ExpirationTime), UnixSeconds(AppDateTime.UtcNow), secondsLeft));

    private void StartPlay()
    {
        if (!_pointer.Exists() || _animation.IsAlive)
            return;

        _pointer.LocalScale = Vector3.One;
        _animation = Tween.Sequence()
            .Append(_pointer.TweenTurn(new Vector3(0, 0, -90), TickSeconds).Ease(Ease.OutBack))
            .AppendPause(PauseSeconds)
            .Loops(-1, LoopMode.Incremental).For(this);
    }

    private void StopPlay()
    {
        _animation.Kill();
        if (_pointer.Exists())
            _pointer.LocalScale = Vector3.Zero;
    }

    [AnalyticsEvent("ClockBannerError")]
    private sealed record ImplausibleEnd(string Ui, string Product, long Expiration, long AppDateTimeTimestamp, long TimeToExpiration);
}
