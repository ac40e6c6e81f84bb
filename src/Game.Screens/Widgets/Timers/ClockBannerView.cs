using System.Numerics;
using Engine.Ui;
using Game.Platform.Clock;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Navigation;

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
    private bool _isChecked;
    private Tween _animation;
    private long? _shown;

    /// <summary>The end of the countdown, in the game's own time. Without it, the text is empty.</summary>
    [Bind] public partial DateTime ExpirationTime { get; set; }

    [Field] public partial bool Animated { get; set; } = true;

    /// <summary>Key of a text before the time; empty for none.</summary>
    [Field, TextKey] public partial string Key { get; set; } = "";

    /// <summary>The id of the product that ends, for analytics; empty for everything else.</summary>
    [Bind] public partial string Product { get; set; } = "";

    /// <summary>Raised once when the time is up.</summary>
    [Field] public ObjectEvent OnExpired { get; private set; } = new();

    public void SetExpirationTime(DateTime expiration, Action? onExpired) => (ExpirationTime, _expiredAction) = (expiration, onExpired);

    /// <summary>Returns the seconds that are left; false if no countdown is running.</summary>
    protected virtual bool GetSecondsLeft(out long totalSeconds)
    {
        totalSeconds = ExpirationTime == default ? 0 : (long)(ExpirationTime - AppDateTime.UtcNow).TotalSeconds;
        return ExpirationTime != default;
    }

    protected override void OnEnable()
    {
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
        Check(left);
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

    /// <summary>Starts the countdown to another end.</summary>
    protected void BeginAnew()
    {
        _isChecked = false;
        ShowAnew();
    }

    /// <summary>
    /// Updates the text at once. An element that a list reuses would otherwise show the time of another item for a frame. The end is raised later.
    /// </summary>
    private void ShowAnew()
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
            BeginAnew();
    }

    /// <summary>Reports an implausible end to analytics, once.</summary>
    private void Check(long left)
    {
        if (left > LongestPlausibleSeconds && !_isChecked)
        {
            var now = new DateTimeOffset(AppDateTime.UtcNow).ToUnixTimeSeconds();
            Analytics.Send(new ImplausibleEnd(GetComponentInParent<View>()?.Name ?? "", Product, now + left, now, left));
        }

        _isChecked = true;
    }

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
