using Game.Account.Missions;
using Game.Metagame.Missions;
using Protos;

namespace Game.Metagame.Tests.Missions;

public sealed class MissionTextTests : CacheTest
{
    public MissionTextTests()
    {
        TextsIn("en");
        Config.ConfigMissions = new ConfigMissions
        {
            Missions =
            {
                new ConfigMission { Type = "win_round", TargetScores = { 1, 3 } },
                new ConfigMission { Type = "kill_char_with_char", TargetScores = { 1, 5 } },
            },
        };
    }

    [Theory]
    [InlineData("win_round", 0, "Come first in a match")]
    [InlineData("win_round", 1, "Come first in 3 matches")]
    [InlineData("kill_char_with_char", 1, "Defeat the frog 5 times as the fox")]
    public void Missions_say_what_to_do_and_how_often(string type, int difficulty, string text)
    {
        var mission = new MetagameMission(Account, new Mission { Type = type, Difficulty = difficulty });
        if (difficulty > 0 && type != "win_round")
            mission.Data.Arguments.Add(new Dictionary<string, string> { ["param2"] = "cat", ["param1"] = "frog" });

        Assert.Equal(text, mission.GetMissionNameLocalizedUnformatted());
    }

    [Fact]
    public void The_number_can_have_another_colour()
    {
        var mission = new MetagameMission(Account, new Mission { Type = "win_round", Difficulty = 1 });
        Assert.Equal("Come first in <color=#ff0000ff>3</color> matches", mission.GetMissionNameLocalizedWithColor(new Color(1, 0, 0)));
    }
}
