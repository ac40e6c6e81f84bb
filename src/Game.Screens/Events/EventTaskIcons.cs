using Engine.Ui;
using Game.Account.Events;
using Game.Match.Animals;
using Protos;

namespace Game.Screens.Events;

/// <summary>The kinds of tasks that have a picture.</summary>
public enum EventTasks
{
    None,
    KillAnimal,
    GetMatchPlacement,
    FinishMission,
    OpenChest,
    HelpChest,
    PlayMatch,
    KillGuard,
}

/// <summary>Finds the pictures of tasks.</summary>
public static class EventTaskIcons
{
    /// <summary>Finds the portrait for a task about a character, unless it is about guards.</summary>
    /// <returns>None if the general picture for the kind of task is to be used.</returns>
    public static Sprite? FindCharacter(this EventTask task, CharactersConfigObject characters)
    {
        if (task.Type != EventTaskRules.Kill)
            return null;

        string[] named = [task.PlayedChar, task.Opponent, task.Skin.Split('_')[0]];
        return named.Where(charId => charId.Length > 0 && characters.IsEnabled(charId)).Select(characters.GetCharIcon).FirstOrDefault();
    }

    public static EventTasks GetKind(this EventTask task) => task.Type switch
    {
        EventTaskRules.Kill => EventTasks.KillAnimal,
        EventTaskRules.KillGuard => EventTasks.KillGuard,
        EventTaskRules.Placement => EventTasks.GetMatchPlacement,
        EventTaskRules.PlayMatch => EventTasks.PlayMatch,
        EventTaskRules.OpenChest => EventTasks.OpenChest,
        EventTaskRules.HelpChest => EventTasks.HelpChest,
        _ => EventTasks.FinishMission,
    };
}
