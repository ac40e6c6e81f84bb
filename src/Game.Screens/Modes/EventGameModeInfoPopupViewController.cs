/*
 * Supplies the special event popup with its tasks and the numbers of guards and players. Tasks
 * with a bonus come first, with the most points on top, and the rest follow from fewest to most:
 * bonus tasks of 10 and 30 points and others of 20 and 5 appear as 30, 10, 5, 20. The numbers come
 * from the mode of the event's slot.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Events;
using Game.Account.Modes;
using Game.Metagame;
using Game.Metagame.Modes;
using Game.Platform.Clock;
using Game.Screens.Events;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Modes;

/// <summary>Explains the special event, and the tasks that bring points in it.</summary>
[Screen]
public sealed partial class EventGameModeInfoPopupViewController : PopupController<EventGameModeInfoPopupView, GameModeEventCell>
{
    [Dependency] private partial SafeClock Clock { get; }

    /// <summary>The tasks, sorted by bonus and then by points.</summary>
    [Bind]
    public IReadOnlyList<EventTask> Tasks =>
    [
        .. Model.Event.Tasks.Where(static task => task.BonusPoints > 0).OrderByDescending(static task => task.Points),
        .. Model.Event.Tasks.Where(static task => task.BonusPoints == 0).OrderBy(static task => task.Points),
    ];

    [Bind] public int Guards => (int)Mode.NumberOfGuards;
    [Bind] public int Players => Mode.GetMaxPlayers();

    /// <summary>
    /// Reads the clock on each access, and falls back to the next mode while none is active.
    /// </summary>
    private DataGameMode Mode => Model.Slot.GetActiveOrNextGameMode(Clock.Now()).Spec;

    [Sample] private static void Sample(PlayerAccount account) => EventSamples.BeginSpecialEvent(account);

    /// <summary>
    /// Needs a slot for events and a running special event, which the other sample begins.
    /// </summary>
    [Sample]
    private static GameModeEventCell Sample() =>
        new(Runtime.Current.Get<GameModeSchedule>().Slots.First(static slot => slot.IsEventSlot), EventRules.FindSpecial(Runtime.Current.Get<MetagameCacheCollection>().Account, Runtime.Current.Get<SafeClock>().Now())!, GameModeSlotState.Available, IsChosen: false);
}
