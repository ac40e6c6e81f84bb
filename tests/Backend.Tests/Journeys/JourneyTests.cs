/*
 * Leads players through journeys, which are lists of popups read from a JSON file, and checks when
 * each popup becomes due. A test writes the file with Write, reads or begins journeys with Look,
 * reports events with Tell and acknowledges popups with Confirm. The requests go over HTTP as
 * JSON, and Describe turns the answers into short strings such as "shop:hello! ", where "!" marks
 * a popup that is due and the events awaited follow the space. The order of calls matters, since
 * every step builds on the state the server has kept from the previous ones.
 */
using System.Net;
using System.Text;
using Backend.Journeys;
using Backend.Tests.Web;
using Game.Account.Connection;
using Game.Account.Journeys;
using Google.Protobuf;
using Protos;

namespace Backend.Tests.Journeys;

public sealed class JourneyTests : WebTest
{
    /// <summary>
    /// Must equal the event named in the journeys below, or their steps would not react to it.
    /// </summary>
    private const string MatchEnd = "PlayerEndMatch";

    /// <summary>
    /// The accounts are kept in a file so that they outlast Restart in the first test.
    /// </summary>
    protected override string File => Path.Combine(Folder.FullName, "accounts.db");

    [Fact]
    public async Task A_player_is_led_from_step_to_step_over_days_and_restarts()
    {
        // Less than 100 gold lets a player begin. The first step needs a place above 3, the second
        // counts as done from league 2 on, and the third waits for 20 hours.
        Write("""
            {"journeys": [{"id": "shop", "criteria": [["~player_profile.gold", "$LT", 100]], "steps": [
                {"popup": "hello", "event": "PlayerEndMatch", "criteria": [["!event.place", "$GT", 3]]},
                {"popup": "known", "event": "PlayerEndMatch", "done": [["~player_profile.league", "$GEQ", 2]]},
                {"popup": "tomorrow", "event": "PlayerEndMatch", "hours": 20}]}]}
            """);
        var (ann, rich) = (await Login(league: 2, gold: 50), await Login(league: 2, gold: 500));
        // With 500 gold, rich does not meet the criteria. Without canBegin, ann does not begin
        // either, although she does.
        Assert.Equal("", Describe(await Look(rich, canBegin: true)));
        Assert.Equal("", Describe(await Look(ann)));
        Assert.Equal("shop:hello PlayerEndMatch", Describe(await Look(ann, canBegin: true)));

        // Place 2 is not above 3, and OpenChest is the wrong event even with place 5. The third
        // call satisfies both conditions.
        Assert.Equal("shop:hello PlayerEndMatch", Describe(await Tell(ann, MatchEnd, ("place", "2"))));
        Assert.Equal("shop:hello PlayerEndMatch", Describe(await Tell(ann, "OpenChest", ("place", "5"))));
        Assert.Equal("shop:hello! ", Describe(await Tell(ann, MatchEnd, ("place", "5"))));

        // A popup that the client has not confirmed stays due, also after a restart of the server.
        await Restart();
        ann = await Login(ann.Welcome.Token);
        Assert.Equal("shop:hello! ", Describe(await Look(ann, canBegin: true)));
        Assert.Equal(HttpStatusCode.OK, await Confirm(ann, "shop:hello"));
        // Since ann is in league 2, "known" is skipped and "tomorrow" follows at once. No event is
        // listed while its hours still run.
        Assert.Equal("shop:tomorrow ", Describe((await ann.Hear(JourneyPushes.Changed)).Single()));
        // Confirming again succeeds, so a client may repeat it. A popup that is not due, or that
        // belongs to a journey the player is not in, is not found.
        Assert.Equal(HttpStatusCode.OK, await Confirm(ann, "shop:hello"));
        Assert.Equal(HttpStatusCode.NotFound, await Confirm(ann, "shop:tomorrow"));
        Assert.Equal(HttpStatusCode.NotFound, await Confirm(rich, "shop:hello"));

        // Another match is finished first so that the hours are what holds the popup back, not the
        // limit of one popup after a match.
        await Finish(ann, new PlayerExitArgs());
        Assert.Equal("shop:tomorrow ", Describe(await Tell(ann, MatchEnd)));
        Wait(20 * 60 * 60);
        Assert.Equal("shop:tomorrow! ", Describe(await Tell(ann, MatchEnd)));
        await Confirm(ann, "shop:tomorrow");
        // A journey that has ended does not begin again, even where beginning is allowed.
        Assert.Equal("", Describe(await Look(ann, canBegin: true)));
    }

    [Fact]
    public async Task After_a_match_there_is_one_popup_however_many_journeys_want_one()
    {
        Write("""
            {"journeys": [{"id": "a", "steps": [{"popup": "a1", "event": "PlayerEndMatch"}, {"popup": "a2", "event": "PlayerEndMatch"}]},
                          {"id": "b", "steps": [{"popup": "b1", "event": "PlayerEndMatch"}]}]}
            """);
        var ann = await Login();
        await Look(ann, canBegin: true);
        // Both first steps await this event, but one popup is the limit. Journey b goes on
        // waiting, so the event stays listed.
        Assert.Equal("a:a1! b:b1 PlayerEndMatch", Describe(await Tell(ann, MatchEnd)));
        Wait(1);
        await Confirm(ann, "a:a1");
        // No match has been finished since the last popup, so the same event brings no new one.
        Assert.Equal("a:a2 b:b1 PlayerEndMatch", Describe(await Tell(ann, MatchEnd)));

        // After the next match, the journey that had to wait gets its popup.
        await Finish(ann, new PlayerExitArgs());
        Assert.Equal("a:a2 b:b1! PlayerEndMatch", Describe(await Tell(ann, MatchEnd)));

        // A popup that is never confirmed blocks the others only until the next day.
        Wait(60 * 60);
        await Finish(ann, new PlayerExitArgs());
        Assert.Equal("a:a2 b:b1! PlayerEndMatch", Describe(await Tell(ann, MatchEnd)));
        Wait(24 * 60 * 60);
        // After a day, b1 loses its turn to a2 but stays in the list.
        Assert.Equal("a:a2! b:b1 PlayerEndMatch", Describe(await Tell(ann, MatchEnd)));
    }

    [Fact]
    public async Task What_somebody_writes_counts_at_once_and_nonsense_harms_nothing()
    {
        var ann = await Login();
        Assert.Equal("", Describe(await Look(ann, canBegin: true)));
        // Journey a is well formed and counts, while the broken b is left out and reported.
        Write("""{"journeys": [{"id": "a", "steps": [{"popup": "a1", "event": "X"}]}, {"id": "b", "criteria": [["$GT"], [{}, null]], "steps": [{}]}]}""");
        Wait(1);
        Assert.Equal("a:a1 X", Describe(await Look(ann, canBegin: true)));
        // Text that breaks off in the middle is not valid JSON, so the journeys read before stay
        // in force.
        Write("""{"journeys": [{"id": "a", "steps": [{"popup": """);
        Wait(1);
        Assert.Equal("a:a1 X", Describe(await Look(ann, canBegin: true)));
        // This is valid but has no journeys, so a disappears although ann had begun it.
        Write("{}");
        Wait(1);
        Assert.Equal("", Describe(await Look(ann, canBegin: true)));
        Assert.Equal(3, Faults.Count);
        Assert.All(Faults, static fault => Assert.StartsWith($"{JourneyBook.File}(1): ", fault));
        Assert.Contains("\"$GT\" never holds: binary operator", Faults[0]);
        Faults.Clear();
    }

    /// <summary>Formats the actions, with "!" where they are due, and the events that continue them.</summary>
    private static string Describe(DataPlayerJourney state) => state.Actions.Count == 0 && state.Events.Values.Count == 0
        ? ""
        : $"{string.Join(' ', state.Actions.Select(static action => action.ActionId + (action.Execute ? "!" : "")).Order(StringComparer.Ordinal))} {string.Join(' ', state.Events.Values.Select(static name => name.StringValue))}";

    private void Write(string journeys) => Write(JourneyBook.File, journeys);

    /// <summary>
    /// Reading can change state: with eligibility, the server begins journeys whose criteria hold.
    /// </summary>
    private Task<DataPlayerJourney> Look(TestPlayer player, bool canBegin = false) =>
        Ask<DataPlayerJourney>(player, HttpMethod.Get, $"/api/v1/player/{player.Id}/journeys?game_id=0&eligibility={canBegin}");

    /// <summary>
    /// Parameters travel as text, yet "5" satisfies a criterion that asks for more than the number
    /// 3.
    /// </summary>
    private Task<DataPlayerJourney> Tell(TestPlayer player, string eventName, params (string Key, string Value)[] parameters) =>
        Ask<DataPlayerJourney>(player, HttpMethod.Post, $"/api/v1/evaluate/{eventName}/sync", new EvaluateJourneyArgs { EventParameters = { parameters.ToDictionary() } });

    /// <summary>
    /// Returns the status instead of asserting it, because tests also expect refusals. Action ids
    /// contain a colon and are therefore escaped for the path.
    /// </summary>
    private async Task<HttpStatusCode> Confirm(TestPlayer player, string action)
    {
        using var answer = await Send(player, HttpMethod.Patch, $"/api/v1/journey-instances/progress/{Uri.EscapeDataString(action)}", new ConfirmJourneyAction());
        return answer.StatusCode;
    }

    private async Task<T> Ask<T>(TestPlayer player, HttpMethod method, string address, IMessage? body = null) where T : IMessage<T>, new()
    {
        using var answer = await Send(player, method, address, body);
        Assert.Equal(HttpStatusCode.OK, answer.StatusCode);
        return JsonParser.Default.Parse<T>(await answer.Content.ReadAsStringAsync());
    }

    /// <summary>
    /// Formats the message as JSON for the overload that takes text. Null stays null, so that
    /// requests such as Look carry no body.
    /// </summary>
    private Task<HttpResponseMessage> Send(TestPlayer player, HttpMethod method, string address, IMessage? body) =>
        Send(player, method, address, body == null ? null : JsonFormatter.Default.Format(body));
}
