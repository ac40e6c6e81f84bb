using Engine.Ui;
using Game.Account.Events;
using Game.Screens.Events;
using Game.Screens.Widgets;

namespace Game.Screens.Results;

/// <summary>What a match has brought for each task of an event: <c>&lt;EventSummaryTaskListView counters="{Counters}"/&gt;</c>. The tasks come one by one, and the list follows them.</summary>
public sealed partial class EventSummaryTaskListView : UiBehaviour
{
    private const float SecondsOfTask = 0.7f;

    [Bind] public partial IReadOnlyList<EventTaskCounter> Counters { get; set; } = [];

    /// <summary>Those that have come.</summary>
    [Bind] public ObservableList<EventSummaryTask> Tasks { get; } = [];

    /// <returns>The seconds until all of them are there.</returns>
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

/// <summary>One task, and how often the player has done it.</summary>
public sealed partial record EventSummaryTask(EventTaskCounter Counter, EventTaskRow Row)
{
    private const float Faint = 0.55f;

    [Bind] public EventTaskRow Task => Row;
    [Bind] public string Times => Counter.IsCountable ? $"x{Counter.Counter}" : "";
    [Bind] public string Points => $"+{Counter.TotalScore}";
    [Bind] public float Alpha => Counter.Counter > 0 ? 1 : Faint;
}

/// <summary>What the player would have come nearer to: <c>&lt;EventSummaryLostRewardsView rewards="{LostRewards}"/&gt;</c>.</summary>
public sealed partial class EventSummaryLostRewardsView : UiBehaviour
{
    [Bind] public partial IReadOnlyList<Protos.Reward> Rewards { get; set; } = [];

    /// <summary>The last one is the best.</summary>
    [Bind] public IReadOnlyList<LostReward> Boxes => [.. Rewards.Select((reward, index) => new LostReward(reward, index > 0, index == Rewards.Count - 1))];
}

/// <param name="IsNext">Another one stands before it.</param>
public sealed partial record LostReward(Protos.Reward Reward, bool IsNext, bool IsBest)
{
    [Bind] public Protos.Reward Prize => Reward;
    [Bind] public bool HasPlus => IsNext;
    [Bind] public bool IsGold => IsBest;
}
