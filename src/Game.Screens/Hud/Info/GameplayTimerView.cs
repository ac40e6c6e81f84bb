/*
 * Shows the time left as minutes and seconds and raises two alarms, each once until ResetTimer.
 * UpdateCurrentTime takes the remaining ticks, checks both limits and passes the seconds to Show,
 * which writes the text only when they change. Both alarms share one pulse tween through Hurry.
 */
using System.Globalization;
using Engine.Ui;
using Game.Platform.Sound;

namespace Game.Screens.Hud;

/// <summary>The remaining time of a deathmatch. The last minute and the last seconds are announced.</summary>
public sealed partial class GameplayTimerView : UiBehaviour
{
    private const int MillisecondsPerSecond = 1000;
    private const int TicksPerSecond = 20;
    private const int LastMinute = 60;
    private const int LastSeconds = 5;

    [Field] private Color _hurryColor = new(1, 0.45f, 0.4f);

    private Tween _pulse;
    private bool _triggerLastMinute;
    private bool _triggerLastSeconds;
    /// <summary>
    /// The initial -1 differs from any time of zero or more, so the first call of Show writes the
    /// text.
    /// </summary>
    private int _shownSeconds = -1;

    [Bind] public partial string CurrentTime { get; set; } = "";

    [Bind] public partial Color Color { get; set; } = Color.White;

    /// <param name="value">The remaining time in seconds.</param>
    public void ResetTimer(int value)
    {
        _pulse.Kill(complete: true);
        (_triggerLastMinute, _triggerLastSeconds, Color) = (false, false, Color.White);
        Show(value);
    }

    public void UpdateCurrentTime(int remainingTimeInTicks)
    {
        var seconds = Math.Max(0, (remainingTimeInTicks * MillisecondsPerSecond + TicksPerSecond - 1) / (TicksPerSecond * MillisecondsPerSecond));
        // The flag limits the alarm to the first update at or below the limit. If that update is
        // already at 4 seconds, both alarms go off in turn, and the second replaces the pulse of
        // the first.
        if (!_triggerLastMinute && seconds <= LastMinute)
        {
            _triggerLastMinute = true;
            Hurry(loops: 3, SoundType.TimerLastMinute);
            SoundsManager.SetSwitch("tdm_music", "match_1min");
        }

        if (!_triggerLastSeconds && seconds <= LastSeconds)
        {
            _triggerLastSeconds = true;
            Color = _hurryColor;
            // Five punches of one second each span the last five seconds.
            Hurry(LastSeconds, SoundType.TimerLastSeconds);
        }

        Show(seconds);
    }

    public static string FormatTime(int seconds) => string.Create(CultureInfo.InvariantCulture, $"{seconds / 60 % 60:00}:{seconds % 60:00}");

    private void Hurry(int loops, SoundType sound)
    {
        // Completing the old pulse, not just stopping it, brings the scale back to rest. Otherwise
        // the next punch would start from a distorted size.
        _pulse.Kill(complete: true);
        _pulse = RectTransform.PunchScale(new System.Numerics.Vector3(0.25f), 1, vibrations: 1, elasticity: 0).Loops(loops);
        SoundsManager.Play(sound, SceneObject);
    }

    private void Show(int seconds)
    {
        if (_shownSeconds == seconds)
            return;

        _shownSeconds = seconds;
        CurrentTime = FormatTime(seconds);
    }
}
