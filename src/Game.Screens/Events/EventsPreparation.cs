/*
 * Prepares the events screen and its templates only while EventRules lets the account in;
 * otherwise both lists are empty. The condition is checked again at each read, so it follows
 * changes of the account.
 */
using Game.Account.Events;
using Game.Metagame;
using Game.Screens.Navigation;

namespace Game.Screens.Events;

/// <summary>Creates the screen of live events in advance.</summary>
[InMenus]
internal sealed partial class EventsPreparation() : Preparation(quiet: 10)
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    protected override IReadOnlyList<Action> Parts => IsOpen ? [Menus.Prepare<LiveEventsController>] : [];
    protected override IReadOnlyList<string> Templates => IsOpen ? ["LiveOpsEventsRevampView", "LiveOpsEventsView", "LiveOpsRankingPopupView"] : [];

    private bool IsOpen => EventRules.IsOpen(Caches.Account);
}
