namespace Backend.Tests.Web;

public sealed class EditedPlansTests : WebTest
{
    [Theory]
    [InlineData("rules.json", """{"triggers": [{"event_nam": "Won"}]}""", "event_nam")]
    [InlineData("journeys.json", """{"journeys": [{"id": "a", "steps": [{"popop": "hello"}]}]}""", "popop")]
    [InlineData("spin-wheels.json", """{"groups": [{"free_tickets_hours": 24}]}""", "free_tickets_hours")]
    [InlineData("remote-actions.json", """{"enabled": true, "ruls": {"7": {"enabled": false}}}""", "ruls")]
    public async Task A_mistyped_name_is_told_once_before_any_player_comes(string file, string text, string name)
    {
        Write(file, text);
        for (var i = 0; i < 3; i++)
            await Server.CheckFiles();

        Assert.StartsWith($"{file}(1): there is no field \"{name}\"; did you mean ", Assert.Single(Faults));
        Faults.Clear();
    }
}
