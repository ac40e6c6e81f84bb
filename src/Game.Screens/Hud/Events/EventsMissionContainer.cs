using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>Tells as a match of the special event begins what brings points there. A tap sends it away before its time.</summary>
public sealed partial class EventsMissionContainer : UiBehaviour
{
    private const int MostTasks = 5;
    private const float SecondsBefore = 0.5f;
    private const float SecondsToRead = 4;

    private Routine _showing;

    [Bind] public partial string EventName { get; private set; } = "";
    [Bind] public partial IReadOnlyList<MissionTask> Tasks { get; private set; } = [];
    [Bind] public partial bool IsVisible { get; private set; }

    /// <summary>Narrow, so that the loot around the player stays in sight; where few tasks are, it leaves the stick below free.</summary>
    [Bind] public Vector2 Size => new(440, 78 + 70 * Tasks.Count);

    /// <summary>From the moment on when it is about to come.</summary>
    public bool IsShown { get; private set; }

    public void Setup(string name, IReadOnlyList<MissionTask> tasks) => (EventName, Tasks) = (name, [.. tasks.Take(MostTasks)]);

    public void Show()
    {
        IsShown = true;
        _showing = StartRoutine(ShowDialog());
    }

    protected override void OnDisable() => IsShown = IsVisible = false;

    private IEnumerator<Wait> ShowDialog()
    {
        yield return Wait.Seconds(SecondsBefore);
        IsVisible = true;
        yield return Wait.Seconds(SecondsToRead);
        Disable();
    }

    [Handler]
    private void Disable()
    {
        _showing.Stop();
        IsShown = IsVisible = false;
    }
}
