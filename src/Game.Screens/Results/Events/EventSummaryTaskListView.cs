using Engine.Ui;
using Game.Account.Events;
using Game.Screens.Events;
using Game.Screens.Widgets;

namespace Game.Screens.Results;

/// <summary>
/// The points for each task of an event: <c>&lt;EventSummaryTaskListView counters="{Counters}"/&gt;</c>.
/// Tasks appear one by one, and the list scrolls along.
/// </summary>
public sealed partial class EventSummaryTaskListView : UiBehaviour
{
    private const float SecondsOfTask = 0.7f;

    [Bind] public partial IReadOnlyList<EventTaskCounter> Counters { get; set; } = [];

    /// <summary>The tasks that have appeared so far.</summary>
    [Bind] public ObservableList<EventSummaryTask> Tasks { get; } = [];

    /// <returns>The seconds until all tasks have appeared.</returns>
    public float PlayAnimations()
    {
        Tasks.Clear();
        StartRoutine(Show());
        return Counters.Count * SecondsOfTask;
    }

    private IEnumerator<Wait> Show()
    {
        for (var i = 0; i < Counters.Count; i++)
        {
            Tasks.Add(new EventSummaryTask(Counters[i], new EventTaskRow(Counters[i].EventTask, i % 2 == 0)));
            yield return Wait.Seconds(SecondsOfTask);
        }
    }
}

/// <summary>A task, with the number of times that the player has done it.</summary>
public sealed partial record EventSummaryTask(EventTaskCounter Counter, EventTaskRow Row)
{
    private const float Faint = 0.55f;

    [Bind] public EventTaskRow Task => Row;
    [Bind] public string Times => Counter.IsCountable ? $"x{Counter.Counter}" : "";
    [Bind] public string Points => $"+{Counter.TotalScore}";
    [Bind] public float Alpha => Counter.Counter > 0 ? 1 : Faint;
}

/// <summary>Rewards of the event that the player has missed: <c>&lt;EventSummaryLostRewardsView rewards="{LostRewards}"/&gt;</c>.</summary>
public sealed partial class EventSummaryLostRewardsView : UiBehaviour
{
    [Bind] public partial IReadOnlyList<Protos.Reward> Rewards { get; set; } = [];

    /// <summary>The rewards with their looks. The last one is the best.</summary>
    [Bind] public IReadOnlyList<LostReward> Boxes => [.. Rewards.Select((reward, index) => new LostReward(reward, index > 0, index == Rewards.Count - 1))];
}

/// <param name="IsNext">Whether another reward stands before it, so that a plus sign separates them.</param>
public sealed partial record LostReward(Protos.Reward Reward, bool IsNext, bool IsBest)
{
    [Bind] public Protos.Reward Prize => Reward;
    [Bind] public bool HasPlus => IsNext;
    [Bind] public bool IsGold => IsBest;
}
