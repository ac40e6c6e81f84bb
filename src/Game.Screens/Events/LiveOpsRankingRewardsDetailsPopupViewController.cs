/*
 * Shows the rewards for each group of positions in an event's ranking, with the player's points
 * above or beside them as the view decides.
 */
using Engine.Ui;
using Game.Account;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Events;

/// <summary>The rewards for each position in the ranking of an event.</summary>
[Screen]
public sealed partial class LiveOpsRankingRewardsDetailsPopupViewController : PopupController<LiveOpsRankingRewardsDetailsPopupView, Event>
{
    [Bind] public partial IReadOnlyList<EventPrize> Prizes { get; private set; } = [];
    [Bind] public string Points => Localize("live_ops_current_event_points", ValueTexts.Write(Model.Score, format: null));

    protected override void Present()
    {
        // Filled before the base class presents, so that the list is there from the start. It is
        // computed once per Present and does not follow later changes of the event.
        Prizes = ShownEvent.ListPrizes(Model);
        base.Present();
        this.ReportShow();
    }

    protected override void Dismiss()
    {
        this.ReportExit();
        base.Dismiss();
    }

    [Sample] private static void Sample(PlayerAccount account) => EventSamples.Furnish(account);
    [Sample] private static Event Sample() => EventSamples.First;
}
