/*
 * Plays the spin wheels as a client does: it fetches the wheels with their tickets over HTTP, then
 * spends a ticket through ISpinWheels. The constructor writes a wheel file in which one wedge of
 * each wheel has all the weight, so draws are certain. Tests move the clock with Wait to earn new
 * tickets, and rewrite the file to see that a running server takes up sound wheels and reports bad
 * ones in Faults. Tests that provoke such reports set ExpectsFaults and clear the list at the end.
 */
using System.Net;
using Backend.SpinWheels;
using Backend.Tests.Web;
using Game.Account.Connection;
using Game.Account.Routes;
using Game.Account.SpinWheels;
using Google.Protobuf;
using Protos;

namespace Backend.Tests.SpinWheels;

public sealed class SpinWheelTests : WebTest
{
    private const int Day = 24 * 60 * 60;

    /// <summary>
    /// Counts the spins of a test, so that each call of Spin has a trace ID of its own.
    /// </summary>
    private int _spins;

    public SpinWheelTests()
    {
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["liveops_spin_wheel_enabled"] = "true" } };
        // The wedge with 500 gems has weight 0 and the one with 20 coins weight 1, so the free
        // wheel must draw index 1. The premium wheel has a single wedge. Group 1 gives a free
        // ticket every 24 hours, which is the Day that the tests wait.
        Write("""
              {"groups": [{"free_ticket_hours": 24, "wheels": {"id": "1", "manual": true, "wheels": [
                {"id": "11", "type": "WHEEL_TYPE_FREE", "wedges": [{"weight": 0, "reward": {"category": "gems", "quantity": 500}}, {"weight": 1, "reward": {"category": "coins", "quantity": 20}}]},
                {"id": "12", "type": "WHEEL_TYPE_PREMIUM", "wedges": [{"weight": 1, "reward": {"category": "gems", "quantity": 7}}]}]}}]}
              """);
    }

    [Fact]
    public async Task A_free_wheel_comes_back_at_its_reset_time_and_a_premium_one_follows_it()
    {
        var ann = await Login();
        for (var day = 0; day < 2; day++)
        {
            var free = await FindWheel(ann);
            Assert.Equal((WheelType.Free, 1), (free.Type, free.Tickets.Count));
            // Asking again must show the same ticket, not issue another.
            Assert.Equal(free.Tickets, (await FindWheel(ann)).Tickets);

            var answer = await Spin(ann, free);
            Assert.Equal((1, "soft", 20u), (answer.DrawnIndex, answer.Reward.Type, answer.Reward.Amount));
            Assert.True(answer.GroupedWheels.Active);
            var premium = await FindWheel(ann);
            // The answer to the spin already carries the premium wheel with its ticket, the same
            // one that a later request shows. The client can go on without asking.
            Assert.Equal((12, premium.Tickets.Single()), (answer.GroupedWheels.Wheels.Single().Id, answer.GroupedWheels.Wheels.Single().Tickets.Single()));

            Assert.Equal("hard", (await Spin(ann, premium)).Reward.Type);
            // After both spins the free wheel is shown again, but without a ticket until the day
            // is over.
            Assert.Equal((WheelType.Free, 0), ((await FindWheel(ann)).Type, (await FindWheel(ann)).Tickets.Count));
            Wait(Day);
        }
    }

    [Fact]
    public async Task Only_premium_spins_can_be_saved_up()
    {
        var ann = await Login();
        await Spin(ann, await FindWheel(ann));
        for (var day = 0; day < 2; day++)
        {
            Wait(Day);
            // Two days pass without a spin, yet there is one free ticket, not two. The premium
            // ticket from the first spin is kept beside it.
            Assert.Equal([(WheelType.Free, 1), (WheelType.Premium, 1)], from wheel in await FindWheels(ann) select (wheel.Type, wheel.Tickets.Count));
        }

        await Spin(ann, (await FindWheels(ann))[0]);
        // The free spin earns a second premium ticket on top of the saved one, 1 + 1 = 2. With the
        // free ticket spent, the premium wheel is the only one shown.
        Assert.Equal((WheelType.Premium, 2), await FindWheel(ann) is var golden ? (golden.Type, golden.Tickets.Count) : default);
    }

    [Fact]
    public async Task A_ticket_is_spent_once_and_who_asks_again_gets_the_same_answer()
    {
        var (ann, bob) = (await Login(), await Login());
        var (wheel, gold) = (await FindWheel(ann), await ann.Look(static account => account.Wallet.Gold));
        var args = new LiveopsSpinWheelArgs { GroupedWheelID = 1, WheelID = 11, TicketID = wheel.Tickets.Single(), TraceID = "spin" };
        // The ticket is Ann's and belongs to wheel 11, so neither another player nor another wheel
        // can use it. Both refusals must leave it unspent for the spin below.
        await Refuses(QuenzaCodes.PreconditionFailed, () => ISpinWheels.Over(bob).SpinWheel(args));
        await Refuses(QuenzaCodes.PreconditionFailed, () => ISpinWheels.Over(ann).SpinWheel(new LiveopsSpinWheelArgs(args) { WheelID = 12 }));

        var answer = await ISpinWheels.Over(ann).SpinWheel(args);
        // The same trace ID marks a repeated request, such as after a lost answer, and gets the
        // stored result. A new trace ID with the spent ticket is refused. The 20 coins are paid
        // once.
        Assert.Equal(answer, await ISpinWheels.Over(ann).SpinWheel(args));
        await Refuses(QuenzaCodes.PreconditionFailed, () => ISpinWheels.Over(ann).SpinWheel(new LiveopsSpinWheelArgs(args) { TraceID = "another" }));
        Assert.Equal(gold + 20, await ann.Look(static account => account.Wallet.Gold));
    }

    [Fact]
    public async Task Wheels_change_while_the_server_runs_and_stay_while_their_file_makes_no_sense()
    {
        ExpectsFaults = true;
        var ann = await Login();
        await FindWheel(ann);
        // The text breaks off in the middle of the JSON. The wheels read before stay in use, and
        // the fault names the file.
        Write("""{"groups": [{""");
        Assert.Equal("11", (await FindWheel(ann)).Id);
        Assert.Contains(SpinWheelBook.File, Faults.Single());
        Faults.Clear();

        // Three groups are bad and must not spoil the fourth: "x" is no number, "2" has no wedge
        // with a weight above 0, and "007" is refused for the way its number is written.
        Write("""
              {"groups": [
                {"free_ticket_hours": 1, "wheels": {"id": "x", "manual": true, "wheels": [{"id": "3", "wedges": [{"weight": 1, "reward": {}}]}]}},
                {"free_ticket_hours": 1, "wheels": {"id": "2", "manual": true, "wheels": [{"id": "3", "wedges": [{"weight": 0, "reward": {}}]}]}},
                {"free_ticket_hours": 1, "wheels": {"id": "007", "manual": true, "wheels": [{"id": "3", "wedges": [{"weight": 1, "reward": {}}]}]}},
                {"free_ticket_hours": 1, "wheels": {"id": "4", "manual": true, "wheels": [{"id": "41", "type": "WHEEL_TYPE_FREE", "wedges": [{"weight": 1, "reward": {"category": "coins", "quantity": 1}}]}]}}]}
              """);
        Assert.Equal("41", (await FindWheel(ann)).Id);
        // Each fault quotes the ID of its group first, so splitting at the quotation marks leaves
        // that ID at index 1.
        Assert.Equal(["x", "2", "007"], Faults.Select(static fault => fault.Split('"')[1]));
        Faults.Clear();
        // The ticket and the reset time of group 1, which is no longer in the file, are gone from
        // the account; only those of group 4 remain.
        Assert.Equal("4 4", await ann.Look(static account => $"{account.Get<SpinWheelsRecord>().Data.Tickets.Single().GroupId} {account.Get<SpinWheelsRecord>().Data.NextFreeTickets.Single().Key}"));
    }

    [Fact]
    public async Task What_a_player_does_triggers_the_wheels_that_name_it()
    {
        ExpectsFaults = true;
        Write("""{"groups": [{"free_ticket_hours": 24, "wheels": {"id": "5", "trigger": {"trigger_events": ["MatchEnd"]}, "wheels": [{"id": "51", "type": "WHEEL_TYPE_FREE", "wedges": [{"weight": 1, "reward": {}}]}]}}]}""");
        var ann = await Login();
        // Both events are accepted, but the wheel names MatchEnd alone, so just one push follows,
        // with the trace ID of that event.
        foreach (var name in (string[])["Shop", "MatchEnd"])
            Assert.Equal(HttpStatusCode.OK, (await Send(ann, HttpMethod.Post, "/api/v1/events", $$"""{"event_name": "{{name}}", "trace_id": "{{name}}"}""")).StatusCode);

        Assert.Equal([new MetagamePush { ContentId = "5", Type = 1, TraceId = "MatchEnd" }], await ann.Hear(ISpinWheels.Triggered));

        // The client does not show this wheel, and an altered client gets no tickets for it.
        Assert.Empty((await FindWheel(ann)).Tickets);
        Assert.Equal("spin-wheels.json(1): these wheels never appear, as they lack \"manual\": true.", Assert.Single(Faults));
        Faults.Clear();
    }

    private void Write(string text) => Write(SpinWheelBook.File, text);

    /// <summary>
    /// Single makes a test fail if more than one wheel is shown, so tests that save up premium
    /// tickets use FindWheels instead.
    /// </summary>
    private async Task<WheelResponse> FindWheel(TestPlayer player) => (await FindWheels(player)).Single();

    private async Task<IReadOnlyList<WheelResponse>> FindWheels(TestPlayer player)
    {
        using var answer = await Send(player, HttpMethod.Get, $"/api/v1/games/0/player/{player.Id}/wheels?platform=PLATFORM_ANDROID");
        return JsonParser.Default.Parse<GroupedWheelsResponse>(await answer.Content.ReadAsStringAsync()).GroupedWheels.Single().Wheels;
    }

    /// <summary>
    /// Works for group 1 alone, and needs a wheel with exactly one ticket, as Single throws
    /// otherwise. A wheel with two saved tickets cannot be spun through it.
    /// </summary>
    private Task<LiveopsSpinWheelAnswer> Spin(TestPlayer player, WheelResponse wheel) =>
        ISpinWheels.Over(player).SpinWheel(new LiveopsSpinWheelArgs { GroupedWheelID = 1, WheelID = long.Parse(wheel.Id), TicketID = wheel.Tickets.Single(), TraceID = $"{++_spins}" });
}
