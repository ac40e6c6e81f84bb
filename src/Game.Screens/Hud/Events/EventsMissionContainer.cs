using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>Lists the tasks of the special event at the beginning of its match. A tap closes the list early.</summary>
public sealed partial class EventsMissionContainer : UiBehaviour
{
    private const int MostTasks = 5;
    private const float SecondsBefore = 0.5f;
    private const float SecondsToRead = 4;

    private Routine _showing;

    [Bind] public partial string EventName { get; private set; } = "";
    [Bind] public partial IReadOnlyList<MissionTask> Tasks { get; private set; } = [];
    [Bind] public partial bool IsVisible { get; private set; }

    /// <summary>
    /// The size in design units. The list is narrow, so that the loot around the player stays visible. A short list also leaves the stick below
    /// it free.
    /// </summary>
    [Bind] public Vector2 Size => new(440, 78 + 70 * Tasks.Count);

    /// <summary>Whether the list is visible or about to open.</summary>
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
