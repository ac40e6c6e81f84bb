/*
 * Checks journeys, whose steps name a popup and the event that brings it. One test publishes a
 * journey of three steps, plays a match and restarts the client for each step, and reads from the
 * analytics events which popups were shown. The other parses the journeys in the content folder,
 * looks for their pages, and calculates their criteria for a new account. For that, the test class
 * is itself the criteria context, with a fixed time and random number.
 */
using System.Text.Json;
using Backend.Journeys;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Configuration;
using Game.Account.RemoteActions;
using Game.Account.Tutorials;
using Game.Match.Flow;
using Game.Match.Simulation;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Home;
using Game.Screens.Shop;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Thicket.Serve;

namespace Thicket.Tests;

/// <summary>A journey of popups leads a player over several matches and restarts.</summary>
public sealed class JourneyRoadTests : AccountsTest, ICriteriaContext
{
    [Fact]
    public void Three_steps_with_matches_and_restarts_between_them_bring_three_popups()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        var popups = new Popups();
        // The list belongs to the test and keeps growing over the restarts, so it holds the popups
        // of all steps in their order.
        ann.Runtime.Get<GameAnalytics>().AddLogger(popups);
        using (ann.Runtime.Enter())
            PlayerPreferences.DisableAllReminders();

        Publish("journeys.json", """
            {"journeys": [{"id": "j", "steps": [
                {"popup": "a", "event": "HomeEntered"}, {"popup": "b", "event": "HomeEntered"}, {"popup": "c", "event": "HomeEntered"}]}]}
            """);
        foreach (var popup in "abc")
            Publish($"popups/{popup}/en.html", """<html><body><a href="popuptool://close">Close</a></body></html>""");

        CallAlways(ann);
        ann.Restart();
        for (var steps = 1; steps <= 3; steps++)
        {
            ann.Play();
            ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running });
            ann.LeaveMatch();
            ann.Press("ExitGamePlay");
            ann.WaitForHome();

            // If the home screen has a popup of its own, the journey's popup waits for the next visit.
            var latest = DateTime.UtcNow.AddMinutes(5);
            // Each round takes two seconds of game time. At home, every fifth round opens the
            // shop, and the next one goes back, which makes a new visit: the shop opens at i = 4
            // and closes at i = 5. After five real minutes the loop gives up, and the comparison
            // below fails.
            for (var i = 0; popups.Shown.Count < steps && DateTime.UtcNow < latest; i++)
            {
                // On a busy machine, the popup's page may not load in time. The next start downloads it again.
                if (i % 30 == 29)
                    ann.Restart();
                else if (ann.Top is not MainMenuController)
                    ann.GoBack();
                else if (i % 5 == 4)
                    ann.Open<ShopViewController>();

                ann.Wait(2);
            }

            // Another start and five more seconds give a popup that should not come yet the chance
            // to show itself.
            ann.Restart();
            ann.Wait(5);
            // After two steps the list must be exactly "ab", so a popup that comes twice, too
            // early or in the wrong order fails as well.
            Assert.Equal("abc"[..steps], string.Concat(popups.Shown));
        }
    }

    [Fact]
    public void The_journeys_that_come_with_the_game_name_what_is_there()
    {
        var web = Path.Combine(ContentFolder.Find(), "web");
        // The file may contain comments. They are skipped here, and writing the root element out
        // again gives the protobuf parser plain JSON.
        using var text = JsonDocument.Parse(File.ReadAllText(Path.Combine(web, JourneyBook.File)), new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip });
        var journeys = JsonParser.Default.Parse<JourneyPlan>(JsonSerializer.Serialize(text.RootElement)).Journeys;
        Assert.Equal(2, journeys.Count);

        var account = new PlayerAccount(new MetagameConfigCollection(LocalMetagame.Config, 0));
        // The account must own just this one character, because Single picks it below to raise its
        // level.
        CharacterRules.Earn(account, TutorialConstants.InitialCharacters[^1], 1);
        var criteria = new CriteriaCalculator(new CriteriaFieldFetcher(new AccountFields(account, static () => 0), this), this);
        var home = new TriggerEvent("HomeEntered", new Dictionary<string, string> { ["notice"] = "none", ["visit"] = "1" });
        foreach (var step in journeys.SelectMany(static journey => journey.Steps))
        {
            Assert.True(File.Exists(Path.Combine(web, "popups", step.Popup, "en.html")), step.Popup);
            Assert.Equal(home.EventName, step.Event);
        }

        // The step is done for players who have already upgraded an animal, whichever one they started with.
        var grow = Assert.Single(journeys.SelectMany(static journey => journey.Steps), static step => step.Popup == "grow").Done.Single();
        Assert.False(Holds(grow));
        account.Inventory.Data.Characters.Single().Level = 1;
        Assert.True(Holds(grow));

        // All criteria must refer to known fields. Their results depend on the player.
        foreach (var criterion in journeys.SelectMany(static journey => journey.Criteria.Concat(journey.Steps.SelectMany(static step => step.Criteria.Concat(step.Done)))))
            Holds(criterion);

        // Calculates one criterion as if the player had just come home for the first time, with
        // the account as it is at the time of the call.
        bool Holds(ListValue criterion) => criteria.Calculate(home, RulesCheck.ReadOperation(criterion.Values));
    }

    long ICriteriaContext.Now => 0;
    double ICriteriaContext.GetRandom() => 0;
    /// <summary>
    /// A warning or a report ends the test at once. The last loop counts on this, since it drops
    /// the results of the criteria.
    /// </summary>
    void ICriteriaContext.Warn(string message) => Assert.Fail(message);
    void ICriteriaContext.Report(string eventId, params ReadOnlySpan<(string Key, string Value)> parameters) => Assert.Fail($"{eventId} {parameters[0].Value}");

    private sealed class Popups : IAnalyticsLogger
    {
        public List<string> Shown { get; } = [];

        public void LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed)
        {
            // Only popups that were really shown count. Their ids are single letters here, so the
            // joined list can be compared with "abc".
            if (eventId == "popuptool:show-popups-success")
                Shown.Add(parameters["popup_id"]);
        }
    }
}
