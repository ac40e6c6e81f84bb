/*
 * Checks the words shown for live events: an event's header and description, the localization keys
 * of its tasks, and the label of points with a bonus. Each theory builds its message from plain
 * strings or numbers and compares the finished text. The constructor calls TextsIn with English
 * first, since the expected headers and descriptions are English.
 */
using Game.Metagame.Events;
using Game.Platform.Texts;
using Protos;

namespace Game.Metagame.Tests.Events;

public sealed class EventTextTests : RuntimeTest
{
    public EventTextTests() => TextsIn("en");

    [Theory]
    [InlineData("event_daily", EventGroup.Char, "cat", "Hour of the FOX", "Play as the fox and win prizes.")]
    [InlineData("event_daily", EventGroup.GoldenNix, "", "SPECIAL EVENT", "")]
    [InlineData("event_single", EventGroup.Simple, "", "SPECIAL EVENT", "Collect points and win prizes.")]
    public void Events_say_what_they_are_about(string type, EventGroup group, string about, string header, string description)
    {
        var evt = new Event { Type = type, Group = group, Pack = "unknown" };
        // Rows without a name leave GroupArguments empty and expect the general header instead.
        if (about.Length > 0)
            evt.GroupArguments.Add(about);

        Assert.Equal(header, evt.LocalizedHeader(about.Length > 0 ? TextProcessingMode.None : TextProcessingMode.AllUpperCase));
        Assert.Equal(description, evt.LocalizedDescription());
    }

    [Theory]
    [InlineData("kill", "char_opponent=cat char_player=frog skin_player=cat_2 mode=duo", "name character_cat character_frog skin_fox_2 match_game_mode_duo")]
    [InlineData("placement", "mode=any", "name")]
    [InlineData("open_chest", "chest_type=chest_1", "open_chest_1")]
    [InlineData("finish_mission", "mission_arg=vip", "event_finish_mission_mission_arg_vip")]
    public void Tasks_find_their_words(string type, string arguments, string keys)
    {
        var task = new EventTask { Type = type, NameKey = "name" };
        // Every pair must hold a "=", as the part behind it is read without a check.
        foreach (var argument in arguments.Split(' '))
            task.Arguments.Add(argument.Split('=')[0], argument.Split('=')[1]);

        // The main key goes in front, so "mode=any" must yield "name" alone, while "mode=duo" adds
        // match_game_mode_duo.
        var (key, others) = task.GetLocalizationKey();
        Assert.Equal(keys, string.Join(' ', others.Prepend(key)));
    }

    /// <summary>
    /// 12 points on a base of 10 show the surplus of 2 in colour; 8 points fall short of the base,
    /// which then stands alone.
    /// </summary>
    [Theory]
    [InlineData(12, 10, "10<color=#D4FDA3> + 2 </color>")]
    [InlineData(8, 10, "10")]
    public void A_bonus_stands_beside_the_usual_points(int points, int pointsBase, string text) => Assert.Equal(text, new EventTask { Points = points, PointsBase = pointsBase }.LocalizedPoints());
}
