using Engine.Ui;
using Game.Platform.Texts;

namespace Game.Screens.Widgets;

/// <summary>Shows a value and the value that an upgrade needs, and marks the upgrade as possible once the bar is full.</summary>
public partial class UpgradeBar : UiBehaviour
{
    /// <summary>Seconds for which the bar shows the gain before it grows, and then grows.</summary>
    public const float GainSeconds = 0.6f;

    private Tween _gaining;
    private Action? _finished;

    [Bind] public partial float Value { get; set; }
    [Bind] public partial float Total { get; set; } = 1;

    /// <summary>Colours the bar as full, no matter what its value is.</summary>
    [Bind] public partial bool ShowFillGreen { get; set; }

    /// <summary>Shows an arrow once the bar is full.</summary>
    [Bind] public partial bool ShowArrowAnimation { get; set; }

    /// <summary>The text on the bar, in place of the numbers.</summary>
    [Bind] public partial string Text { get; set; } = "";

    [Bind] public partial bool IsLabelShown { get; set; } = true;

    [Bind] public float Fill => Total > 0 ? Math.Clamp(Value / Total, 0, 1) : 1;
    /// <summary>Whether the bar is full. A bar without a total, as on the highest level, does not count.</summary>
    [Bind] public bool IsFull => ShowFillGreen || (Total > 0 && Value >= Total);
    [Bind] public bool HasArrow => ShowArrowAnimation && IsFull;
    [Bind] public string Label => Text.Length > 0 ? Text : $"{(int)Value:N0}/{(int)Total:N0}";

    /// <summary>The gain above the bar while it fills, such as "+5".</summary>
    [Bind] public partial string Gain { get; private set; } = "";

    /// <summary>The amount that the next animation adds.</summary>
    public int GainedTokens { get; set; }

    public void Setup(float value, int total, bool showFillGreen = false, bool showArrowAnimation = false, Action? onFinish = null)
    {
        _gaining.Kill();
        (Value, Total, ShowFillGreen, ShowArrowAnimation, Text, Gain, _finished) = (value, total, showFillGreen, showArrowAnimation, "", "", onFinish);
    }

    public void SetTextAndPercentage(string text, float percent) => SetFill(text, percent);

    public void SetFill(string text, float fill) => (Text, Value, Total) = (text, fill, 1);

    public void SetMaxLevel() => (Text, Value, Total) = (Localize("max", TextProcessingMode.AllUpperCase), 0, 0);

    public void ShowProgressLabel(bool shown) => IsLabelShown = shown;

    /// <summary>Shows the gain, and lets the bar grow by it.</summary>
    public void PlayUpgradingAnimation(int gainedTokens, Action? onFinish = null)
    {
        (GainedTokens, _finished, Gain) = (gainedTokens, onFinish, gainedTokens > 0 ? $"+{gainedTokens}" : "");
        UpgradingAnimationFinished(GainSeconds);
    }

    /// <summary>Lets the bar grow by the gain, and then runs the callback of the setup.</summary>
    public void UpgradingAnimationFinished() => UpgradingAnimationFinished(0);

    /// <summary>Ends the animation at once with its final value, also if it has not begun yet.</summary>
    public void SkipUpgradeAnimation()
    {
        if (_gaining.IsAlive)
        {
            _gaining.Kill(complete: true);
            return;
        }

        Value += GainedTokens;
        Finish();
    }

    private void UpgradingAnimationFinished(float delay)
    {
        _gaining.Kill();
        _gaining = Tween.Value(Value, Value + GainedTokens, GainSeconds, value => Value = value).Delay(delay).Ease(Ease.OutSine).For(this).OnComplete(Finish);
    }

    /// <summary>Resets the gain, so that a further animation does not add it again.</summary>
    private void Finish()
    {
        var finished = _finished;
        (_finished, Gain, GainedTokens) = (null, "", 0);
        finished?.Invoke();
    }
}

/// <summary>A bar whose background colour depends on its value.</summary>
public sealed partial class CrateEventProgressBar : UpgradeBar
{
    [Field] public partial Color EmptyColor { get; set; } = Color.White;
    [Field] public partial Color HalfFullColor { get; set; } = Color.White;
    [Field] public partial Color FullColor { get; set; } = Color.White;

    [Bind] public Color BackgroundColor => Fill < 0.5f ? EmptyColor : Fill < 1 ? HalfFullColor : FullColor;
}

/// <summary>The bar of an animal or item, with its level and tokens.</summary>
public sealed partial class TokenProgressBarView : UpgradeBar
{
    private const float Leap = 0.6f;

    [Part] private Bounce _badge = null!;
    [Field] private PanelLook? _levelLook;
    [Field] private PanelLook? _risenLook;

    [Bind] public partial int Level { get; set; }

    /// <summary>Marks the level as just reached. Its badge jumps and changes its colour.</summary>
    [Bind] public partial bool HasRisen { get; set; }

    [Bind] public PanelLook? Badge => HasRisen ? _risenLook : _levelLook;

    public void SetProgressBar(int level, int current, int total)
    {
        Level = level;
        Setup(current, total, showArrowAnimation: true);
    }

    partial void OnHasRisenChanged()
    {
        if (HasRisen)
            _badge.Kick(Leap);
    }
}

/// <summary>A bar with the present value before the highest one so far.</summary>
public sealed partial class MasteryProgressBar : UiBehaviour
{
    /// <summary>The values as shares of the bar, from 0 to 1.</summary>
    [Bind] public partial float Value { get; set; }

    [Bind] public partial float MaxValue { get; set; }

    public void SetFill(float value, float maxValue) => (Value, MaxValue) = (value, maxValue);

    public void SetFillForeground(float value) => Value = value;
}
