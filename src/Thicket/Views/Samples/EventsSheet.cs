using Game.Account;
using Game.Account.Events;
using Game.Screens.Events;
using Game.Screens.Navigation;
using Protos;

namespace Thicket.Views;

/// <summary>
/// Shows live events in other states: "Events.animal" with a special event about an animal, "Events.won" with all prizes of a special event,
/// "Events.contests" with contests, "Events.late" with much progress in one, "Events.over" with unclaimed prizes, "Events.podium" when only ranks are left to win, "Events.break" between two contests of a type, "Events.none", and "Events.locked" for beginners.
/// </summary>
[View]
internal sealed class EventsSheet : IView
{
    private static readonly Dictionary<string, Action<PlayerAccount, Event>> Moments = new()
    {
        ["events.animal"] = static (account, _) => EventSamples.TurnSpecialEvent(account, "event_gorilla"),
        ["events.won"] = static (account, _) => EventSamples.WinSpecialEvent(account),
        ["events.contests"] = static (_, _) => { },
        ["events.late"] = static (_, evt) => (evt.Score, evt.Progress) = (90, 75),
        ["events.over"] = static (_, evt) => EventSamples.End(evt),
        ["events.podium"] = static (_, evt) => (evt.Score, evt.Progress) = (163, (int)evt.Milestones.Last().Points),
        ["events.break"] = static (_, _) => { },
        ["events.none"] = static (account, _) => account.Events.Replace(new DataEvents()),
        ["events.locked"] = static (account, _) => account.Config.LiveOpsEventsConfig.UpdateConfig(new ConfigEvents { MinPlayerLeague = 99 }),
    };

    public static bool Show(string name)
    {
        if (!Moments.TryGetValue(name.ToLowerInvariant(), out var change))
            return false;

        var account = SampleScreens.LogIn();
        EventSamples.Furnish(account);
        var contest = EventSamples.First;
        change(account, contest);
        account.Events.Touch();
        var screen = SampleScreens.Open<LiveEventsController>(account);
        if (name.ToUpperInvariant() is not ("EVENTS.ANIMAL" or "EVENTS.WON"))
            screen.SelectEvent(contest.Id);

        // The selected type stays selected after its event has ended.
        if (name.ToUpperInvariant() == "EVENTS.BREAK" && account.Events.Data.Events.Remove(contest))
            account.Events.Touch();

        return true;
    }
}
