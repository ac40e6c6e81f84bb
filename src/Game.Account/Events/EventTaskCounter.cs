using Protos;

namespace Game.Account.Events;

/// <summary>How often the player has fulfilled a task in a match, and the points for it.</summary>
public readonly record struct EventTaskCounter(EventTask EventTask, int Counter, int TotalScore)
{
    /// <summary>True if the task can be fulfilled several times in a match, so that the number is worth showing.</summary>
    public bool IsCountable => EventTask.Type is EventTaskRules.Kill or EventTaskRules.KillGuard;

    public bool IsGameplayTask => IsCountable || EventTask.Type == EventTaskRules.Placement;

    /// <summary>Evaluates a match.</summary>
    /// <param name="skin">The player's skin, as "fox_2".</param>
    public static EventTaskCounter Of(EventTask task, PlayerExitArgs match, string skin)
    {
        var times = task.CountIn(match, skin);
        return new EventTaskCounter(task, times, times * task.Points);
    }
}
