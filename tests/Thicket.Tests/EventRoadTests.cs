using Engine.Ui;
using Game.Account.Events;
using Game.Metagame.Events;
using Game.Platform.Clock;
using Game.Screens.Events;
using Protos;

namespace Thicket.Tests;

/// <summary>Two players in the same event, with a real account server.</summary>
public sealed class EventRoadTests : AccountsTest
{
    [Fact]
    public void Both_see_who_leads_and_are_paid_once_though_the_event_ends_before_their_eyes()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);
        using var bob = new PlayerProgram(Accounts, hostsMatches: false);
        Join(ann, 60);
        Join(bob, 30);
        var id = Daily(ann).Id;
        var first = (int)Daily(ann).Milestones.First().Points;

        // A double tap brings only one milestone.
        Click(ann, "collect", times: 2);
        ann.SeeRewards<LiveEventsController>();
        Assert.Equal(first, Daily(ann).Progress);
        ann.Open<LiveOpsRankingPopupViewController>(Daily(ann));
        ann.Until(() => ((LiveOpsRankingPopupViewController)ann.Top!).Rows.OfType<EventRankingCellModel>().Select(static player => player.Score).SequenceEqual([60, 30]), bob);
        ann.GoBack();

        BeginOn(new DateTime(2030, 5, 2, 13, 0, 0, DateTimeKind.Utc));
        foreach (var (player, other, place) in new[] { (ann, bob, 1), (bob, ann, 2) })
        {
            player.Until(() => Find(player, id)?.Rank == place, other);
            var tickets = player.Runtime.Get<MetagameLiveOpsEventsCache>().ActiveCurrencyAmount;
            Click(player, "collectRest", times: 2);
            player.SeeRewards<LiveEventsController>();
            Assert.Null(Find(player, id));
            var after = player.Runtime.Get<MetagameLiveOpsEventsCache>().ActiveCurrencyAmount;
            Assert.True(after > tickets);
            player.Restart();
            Assert.Equal(after, player.Runtime.Get<MetagameLiveOpsEventsCache>().ActiveCurrencyAmount);
        }
    }

    /// <summary>Lets a player take part in the events with a score, and opens the events screen.</summary>
    private void Join(PlayerProgram player, int score)
    {
        Change(player, static account =>
        {
            (account.Player.Data.League, account.Player.Data.Trophies, account.Player.Data.MaxTrophies) = (4, 700, 700);
            account.Player.Touch();
            account.UnlockedFeatures.Data.Features["events"] = true;
            account.UnlockedFeatures.Touch();
        });
        player.Until(() => EventRules.GetActive(player.Account, 0).Any());
        Change(player, account =>
        {
            EventRules.Find(account, Daily(player).Id)!.Score = score;
            account.Events.Touch();
        });
        player.Open<LiveEventsController>();
        using var _ = player.Runtime.Enter();
        ((LiveEventsController)player.Top!).SelectEvent(Daily(player).Id);
    }

    private static void Click(PlayerProgram player, string button, int times)
    {
        var found = FindButton(player, button);
        using var _ = player.Runtime.Enter();
        for (; times > 0; times--)
            found.Click();
    }

    private static Button FindButton(PlayerProgram player, string name)
    {
        Button? button = null;
        player.Until(() => (button = player.Runtime.Scenes.FindAll<Button>().FirstOrDefault(shown => shown.Name == name && shown.IsActiveAndEnabled)).Exists());
        return button!;
    }

    private static Event Daily(PlayerProgram player) => EventRules.GetActive(player.Account, player.Runtime.Get<SafeClock>().Now()).First(static evt => evt.Type == "event_daily");

    private static Event? Find(PlayerProgram player, string id) => EventRules.Find(player.Account, id);
}
