/*
 * Checks that mistakes in an operator's files are reported once, with the place and a hint, and
 * that their repair is noted once. A test writes files with Write and calls Server.CheckFiles
 * itself, without any player logging in. Complaints arrive in Faults, and notes about mended files
 * in _mended, which Configure connects to the server. The repeated checks show that an unchanged
 * file is not reported again. Clearing Faults between two stages makes the next assertion count
 * only what is new.
 */
using Backend.Hosting;

namespace Backend.Tests.Web;

public sealed class EditedPlansTests : WebTest
{
    /// <summary>
    /// Filled by the server through the Note option.
    /// </summary>
    private readonly List<string> _mended = [];

    [Theory]
    [InlineData("rules.json", """{"triggers": [{"event_nam": "Won"}]}""", "event_nam")]
    [InlineData("journeys.json", """{"journeys": [{"id": "a", "steps": [{"popop": "hello"}]}]}""", "popop")]
    [InlineData("spin-wheels.json", """{"groups": [{"free_tickets_hours": 24}]}""", "free_tickets_hours")]
    [InlineData("remote-actions.json", """{"enabled": true, "ruls": {"7": {"enabled": false}}}""", "ruls")]
    public async Task A_mistyped_name_is_told_once_before_any_player_comes_until_it_is_mended(string file, string text, string name)
    {
        Write(file, text);
        for (var i = 0; i < 3; i++)
            await Server.CheckFiles();

        Assert.StartsWith($"{file}(1): there is no field \"{name}\"; did you mean ", Assert.Single(Faults));
        Faults.Clear();
        // No note may come while the mistake still stands, even though it is no longer repeated.
        Assert.Empty(_mended);
        // The mended remote-actions.json keeps its "enabled" field, while an empty object is
        // enough for the other files.
        Write(file, file == "remote-actions.json" ? """{"enabled": true}""" : "{}");

        for (var i = 0; i < 3; i++)
            await Server.CheckFiles();

        // Three checks after the repair bring one note, not three.
        Assert.Equal([$"{file} has no mistakes left"], _mended);
    }

    /// <summary>Each part of these files is valid on its own, but they contradict each other.</summary>
    [Theory]
    [InlineData("rules.json", """{"triggers": [{"event_name": "Won", "rules": []}, {"event_name": "Won"}]}""", "another trigger is for \"Won\", and its rules do not count.")]
    [InlineData("rules.json", """{"triggers": [{"event_name": "Won", "rules": [{"id": 7, "action": {"id": 1}}, {"id": 7, "action": {"id": 1}}]}], "actions": [{"id": 1}]}""", "two rules have the id 7, and only the first counts.")]
    [InlineData("rules.json", """{"criteria": [{"id": 1, "operation": ["1", "$EQ", "1"]}, {"id": 1, "operation": ["1", "$EQ", "2"]}]}""", "another criterion has the id 1, and does not count.")]
    [InlineData("rules.json", """{"criteria": [{"id": 1, "operation": ["~player_profile.league", "$GEQ", "two"]}]}""", "criterion 1 compares a number with a text.")]
    [InlineData("rules.json", """{"actions": [{"id": 1}, {"id": 1}]}""", "another action has the id 1, and does not count.")]
    [InlineData("journeys.json", """{"journeys": [{"id": "a"}, {"id": "a"}]}""", "another journey has the id \"a\", and players on one of them are on both.")]
    [InlineData("journeys.json", """{"journeys": [{"id": "a", "steps": [{"popup": "p"}, {"popup": "p"}]}]}""", "two steps have the popup \"p\", and only the first comes.")]
    [InlineData("journeys.json", """{"journeys": [{"id": "a", "criteria": [["!system.timestamp", "$LT", "2027-01-03"]]}]}""", "\"!system.timestamp $LT 2027-01-03\" compares a number with a text.")]
    [InlineData("journeys.json", """{"journeys": [{"id": "a", "steps": [{"done": [["~player_profile.league", "$GEQ", "two"]]}]}]}""", "\"~player_profile.league $GEQ two\" compares a number with a text.")]
    public async Task What_cannot_be_meant_is_told_and_the_file_holds(string file, string text, string mistake)
    {
        Write(file, "\n" + text);
        for (var i = 0; i < 3; i++)
            await Server.CheckFiles();

        // Single also makes sure that one contradiction does not bring a second complaint in its
        // wake.
        Assert.Equal($"{file}(2): {mistake}", Assert.Single(Faults));
        Faults.Clear();
    }

    /// <summary>
    /// The hint covers a missing letter, a surplus ending and a missing folder.
    /// </summary>
    [Theory]
    [InlineData("rule.json", "rules.json")]
    [InlineData("journeys.json.txt", "journeys.json")]
    [InlineData("news.json", "inbox/news.json")]
    public async Task A_file_that_nothing_reads_is_told_with_the_name_that_it_should_have(string name, string meant)
    {
        // The content is valid in each file, so only names can give rise to complaints. The three
        // further files must bring none, or Single would fail.
        foreach (var file in (string[])[name, "notes.txt", "rules.json~", "offers.json"])
            Write(file, "{}");

        for (var i = 0; i < 3; i++)
            await Server.CheckFiles();

        Assert.Equal($"{name}: nothing reads this file; did you mean \"{meant}\"?", Assert.Single(Faults));
        Faults.Clear();
    }

    [Fact]
    public async Task A_switch_for_a_rule_that_there_is_not_is_told_until_the_rule_comes()
    {
        // The digit 7 occurs once in this text, as the id of the rule. The replacement below
        // relies on that to rename the rule and nothing else.
        const string Rules = """{"triggers": [{"event_name": "Won", "rules": [{"id": 7, "action": {"id": 1}}]}], "actions": [{"id": 1}]}""";
        Write("rules.json", Rules);
        Write("remote-actions.json", """{"enabled": true, "rules": {"7": {"enabled": false}, "77": {"enabled": false}}}""");
        for (var i = 0; i < 3; i++)
            await Server.CheckFiles();

        // The switch for rule 7 is fine, so only 77 is reported.
        Assert.Equal("remote-actions.json: there is no rule \"77\" in rules.json, only 7.", Assert.Single(Faults));
        Faults.Clear();
        Assert.Empty(_mended);
        // Only rules.json changes here, yet the complaint about remote-actions.json has to change
        // with it: 77 now exists and 7 does not. The check therefore has to compare the two files
        // again when either of them changes.
        Write("rules.json", Rules.Replace("7", "77", StringComparison.Ordinal));
        for (var i = 0; i < 3; i++)
            await Server.CheckFiles();

        Assert.Equal("remote-actions.json: there is no rule \"7\" in rules.json, only 77.", Assert.Single(Faults));
        Faults.Clear();
        Write("remote-actions.json", """{"enabled": true, "rules": {"77": {"enabled": false}}}""");
        await Server.CheckFiles();
        // One note in all: swapping one mistake for another has not counted as a repair.
        Assert.Equal(["remote-actions.json has no mistakes left"], _mended);
    }

    /// <summary>
    /// Keeps the folder from the base class, into which Write puts the files, and adds the list for
    /// notes.
    /// </summary>
    private protected override AccountServerOptions Configure(AccountServerOptions options) => base.Configure(options) with { Note = _mended.Add };
}
