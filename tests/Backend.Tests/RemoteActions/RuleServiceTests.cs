using System.Net;
using System.Text;
using System.Text.Json.Nodes;
using Backend.Tests.Web;
using Game.Account.RemoteActions;

namespace Backend.Tests.RemoteActions;

public sealed class RuleServiceTests : WebTest
{
    [Fact]
    public async Task The_login_brings_the_switches_and_a_token_that_opens_the_rules_for_this_player_alone()
    {
        Assert.Equal("", (await Login()).Welcome.RemoteActionsConfig);
        Write("remote-actions.json", """{"enabled": true, /* soon more */ "apiToken": "of somebody else"}""");
        Write("rules.json", """{"triggers": []}""");
        var switches = JsonNode.Parse((await Login()).Welcome.RemoteActionsConfig)!;
        Assert.True((bool)switches["enabled"]!);
        Assert.Equal((HttpStatusCode.OK, """{"triggers":[]}"""), await Ask((string)switches["apiToken"]!));
        Assert.Equal(HttpStatusCode.Unauthorized, (await Ask("of somebody else")).Status);
    }

    [Fact]
    public async Task Whoever_writes_the_rules_hears_of_each_mistake_once_and_players_come_back_later()
    {
        ExpectsFaults = true;
        Write("remote-actions.json", """{"enabled": true}""");
        var token = (string)JsonNode.Parse((await Login()).Welcome.RemoteActionsConfig)!["apiToken"]!;
        Assert.Equal((HttpStatusCode.OK, "{}"), await Ask(token));

        Write("rules.json", """{"triggers": [""");
        for (var i = 0; i < 3; i++)
            Assert.Equal(HttpStatusCode.ServiceUnavailable, (await Ask(token)).Status);

        Assert.StartsWith("rules.json(1): ", Assert.Single(Faults));
        Faults.Clear();

        Write("rules.json", """
            {"triggers": [{"event_name": "Won", "rules": [
              {"id": 3, "criteria": [{"id": 50}], "action": {"id": 8}}, {"id": 4, "criteria": [{"id": 4}], "action": {"id": 9}}, {"id": 5, "criteria": [{"id": 5}], "action": {"id": 9}},
              {"id": 6, "critera": [{"id": 4}], "action": {"id": 9}},
              {"id": 7, "criteria": [{"id": 2}], "action": {"id": 9}}]}],
             "criteria": [{"id": 2, "operation": ["1", "$EQ", 1]}, {"id": 4, "operation": ["1", "$EQUALS", 2]}, {"id": 8, "operation": ["1", "EQ", 2]}, {"id": 9, "operation": ["!counter.days.0.actions.8", "$EQ", 0]}, {"id": 5, "operatoin": ["1", "$EQ", "2"]}],
             "actions": [{"id": 9, "type": "ctx_chest"}]}
            """);
        for (var i = 0; i < 3; i++)
        {
            var (status, text) = await Ask(token);
            Assert.Equal((HttpStatusCode.OK, "7"), (status, string.Join(' ', ApiConfig.Parse(text).ListRules().Select(static rule => rule.Id))));
        }

        Assert.Equal(
            [
                "rules.json(3): there is no field \"critera\"; did you mean \"criteria\"?",
                "rules.json(5): criterion 4 switches off its rules: unknown operator: $EQUALS.",
                "rules.json(5): criterion 8 switches off its rules: it compares nothing, as it has no operator such as \"$EQ\".",
                "rules.json(5): there is no field \"operatoin\"; did you mean \"operation\"?",
                "rules.json(2): there is no criterion 50.",
                "rules.json(2): there is no action 8.",
                "rules.json(5): \"!counter.days.0.actions.8\" counts an action that does not exist.",
            ],
            Faults);
        Faults.Clear();

        // The files are saved with mistakes in them. The last valid rules stay active, also for players who log in now.
        Write("remote-actions.json", """{"enabled": true, "enabled": false}""");
        Write("rules.json", """{"triggers": [""");
        for (var i = 0; i < 3; i++)
        {
            Assert.True((bool)JsonNode.Parse((await Login()).Welcome.RemoteActionsConfig)!["enabled"]!);
            Assert.Contains("\"Won\"", (await Ask(token)).Text);
        }

        Assert.Equal(2, Faults.Count);
        Faults.Clear();
    }

    private async Task<(HttpStatusCode Status, string Text)> Ask(string token)
    {
        Client.DefaultRequestHeaders.Authorization = new("Bearer", Convert.ToBase64String(Encoding.UTF8.GetBytes(token)));
        using var answer = await Client.GetAsync("/api/v1/bundles/game.thicket/rules?player_id=ann");
        return (answer.StatusCode, await answer.Content.ReadAsStringAsync());
    }
}
