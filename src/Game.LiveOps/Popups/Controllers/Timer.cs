using System.Text;
using Engine.Ui;
using Game.Platform.Clock;
using Game.Platform.Texts;

namespace Game.LiveOps.Popups;

/// <summary>Shows a countdown in the text of its object.</summary>
public sealed class Timer : Behaviour
{
    private const int SecondsPerDay = 86400;
    private const int SecondsPerHour = 3600;

    private DateTime _deadline;
    private int _shown = -1;

    /// <param name="timerDeadline">The end of the countdown in UTC.</param>
    public Timer Initialize(DateTime timerDeadline)
    {
        _deadline = timerDeadline;
        return this;
    }

    /// <summary>Formats a duration in the player's language, such as "1d 1h 59s".
    /// Omits units that are zero, except for the seconds, and whole years.</summary>
    public static string FormatTimer(int seconds)
    {
        var text = new StringBuilder();
        Append(seconds / SecondsPerDay % 365, TimeTexts.Days);
        Append(seconds / SecondsPerHour % 24, TimeTexts.Hours);
        Append(seconds / 60 % 60, TimeTexts.Minutes);
        return text.Append(TimeTexts.Seconds(seconds % 60)).ToString();

        void Append(int count, Func<int, string> write)
        {
            if (count > 0)
                text.Append(write(count)).Append(' ');
        }
    }

    protected override void Update()
    {
        // Round down: the second that has begun counts as over.
        var left = (int)Math.Max((_deadline - AppDateTime.UtcNow).TotalSeconds - 1, 0);
        if (left == _shown)
            return;

        _shown = left;
        GetComponent<Text>()!.Value = FormatTimer(left);
    }
}
