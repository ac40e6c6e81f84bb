using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>Shows the time that is left, which it asks for periodically.</summary>
public sealed partial class StopwatchLabel : UiBehaviour
{
    private Routine _refresh;

    [Field] public float PollingPeriodInSeconds { get; set; } = 1;

    /// <param name="getRemainingTime">Returns the text. An empty one stops the updates, and the last text stays.</param>
    public void Setup(Func<string> getRemainingTime)
    {
        _refresh.Stop();
        _refresh = StartRoutine(Refresh(getRemainingTime));
    }

    private IEnumerator<Wait> Refresh(Func<string> getRemainingTime)
    {
        var label = GetComponent<Text>()!;
        while (getRemainingTime() is { Length: > 0 } text)
        {
            label.Value = text;
            yield return Wait.Seconds(PollingPeriodInSeconds);
        }
    }
}
