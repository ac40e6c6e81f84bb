using Protos;

namespace Game.Account.Events;

/// <summary>How often a player has done what a task asks for, and what that has brought.</summary>
public readonly record struct EventTaskCounter(EventTask EventTask, int Counter, int TotalScore)
{
    /// <summary>The number says something: others are done once in a match at most.</summary>
    public bool IsCountable => EventTask.Type is EventTaskRules.Kill or EventTaskRules.KillGuard;

    public bool IsGameplayTask => IsCountable || EventTask.Type == EventTaskRules.Placement;

    /// <summary>Counts a match.</summary>
    /// <param name="skin">What the player wore, as "fox_2".</param>
    public static EventTaskCounter Of(EventTask task, PlayerExitArgs match, string skin)
    {
        var times = task.CountIn(match, skin);
        return new EventTaskCounter(task, times, times * task.Points);
    }
}
