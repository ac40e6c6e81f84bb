/*
 * Checks how JSON that people edit by hand is parsed against a protobuf description, and which
 * sentence they read when it is wrong. Most tests build an EditedJson from a file name, a text and
 * an EditedFormat, then compare its Mistakes with a sentence that begins with the file name and
 * the line. ToMessage turns the same object into a message or throws; where the format names
 * Entries, faulty entries are dropped and the rest is returned. The static EditedJson.Read goes
 * from text to message in one call and can collect mistakes in a list.
 */
using Game.Account.Configuration;
using Google.Protobuf;
using Protos;

namespace Game.Account.Tests.Configuration;

public sealed class EditedJsonTests
{
    /// <summary>
    /// Each row must yield exactly one mistake, so a parser that stumbles on and reports
    /// consequences of the first one fails here. A near miss such as "rewardz" gets a suggestion,
    /// while "acorns" resembles no field and gets none. 1.000 is a valid JSON number but is
    /// refused, since the writer may have meant a thousand.
    /// </summary>
    [Theory]
    [InlineData("""{"rewardz": []}""", """there is no field "rewardz"; did you mean "rewards"?""")]
    [InlineData("""{"acorns": 3}""", """there is no field "acorns".""")]
    [InlineData("""{"rewards": [{"amount": "free"}]}""", "\"amount\" cannot be \"free\".")]
    [InlineData("""{"rewards": [{"amount": 1.000}]}""", "\"amount\" cannot be 1.000; thousands have no dot, as in 1000.")]
    [InlineData("""{"rewards": [{"category": "curency"}]}""", """there is no category "curency"; did you mean "currency"?""")]
    [InlineData("""{"rewards": [{"category": 999}]}""", "\"category\" cannot be 999.")]
    [InlineData("""{"rewards": {"category": "currency"}}""", "\"rewards\" has to be a list […].")]
    [InlineData("""{"rewards": [3]}""", "3 stands where {…} belongs.")]
    [InlineData("""{"rewards": [], "rewards": []}""", "\"rewards\" stands there twice.")]
    [InlineData("""{"rewards": [] "rewards": []}""", "a comma is missing before this.")]
    [InlineData("""{"rewards": [{"type": "soft", {"type": "hard"}]}""", "a } is missing before this.")]
    [InlineData("""{"rewards": ["type": "soft"}]}""", "a ], a { or a comma is missing before this.")]
    [InlineData("""{"rewards": [{"amount": 1,500}]}""", "a number has no comma: write 1000 or 0.5.")]
    [InlineData("{\"rewards\": [{\"type: 3}]\n}", "a text in this line has no closing quote.")]
    [InlineData("""{"rewards": [{"type": "soft, "amount": 3}]}""", "a word that begins with \"a\" cannot stand here: is a quote missing before it?")]
    [InlineData("""{"rewards": [{"type": "soft"，"amount": 3}]}""", """signs such as “ ， ： do not work here: type " , : instead.""")]
    public void A_mistake_is_told_with_its_place(string text, string mistake)
    {
        var json = new EditedJson("gifts.json", "\n\n" + text, new EditedFormat(RewardList.Descriptor));
        Assert.Equal($"gifts.json(3): {mistake}", Assert.Single(json.Mistakes));
        // The exception repeats the mistake word for word, so whoever sees only the exception
        // still learns the file and line.
        Assert.Equal(json.Mistakes[0], Assert.Throws<EditedJsonException>(json.ToMessage).Message);
    }

    /// <summary>Such a value, even in an unknown field, would make every later read of the file fail.</summary>
    [Theory]
    [InlineData("""{"type": "\ud83d"}""", """gifts.json(2): "\ud83d" contains half of a letter.""")]
    [InlineData("""{"acorns": ["\ud83d\ude00", "\ude00"]}""", """gifts.json(2): "\ude00" contains half of a letter.""")]
    [InlineData("""{"\ud83d": 1}""", """gifts.json(2): "\ud83d" contains half of a letter.""")]
    [InlineData("""{"acorns": -1e400}""", "gifts.json(2): -1e400 is too large.")]
    public void Values_that_no_program_can_read_are_mistakes(string reward, string mistake)
    {
        var json = new EditedJson("gifts.json", $"{{\"rewards\": [\n{reward}]}}", new EditedFormat(RewardList.Descriptor) { SkipsUnknownNames = true });
        Assert.Equal([mistake], json.Mistakes);
        Assert.Throws<EditedJsonException>(json.ToMessage);
    }

    /// <summary>
    /// Commas follow the last field, the last entry and the last list. The amount of 5 stands
    /// behind the block comment, which shows that reading goes on after it.
    /// </summary>
    [Fact]
    public void Comments_and_last_commas_are_no_mistakes() =>
        Assert.Equal(5u, Assert.Single(Read("""{"rewards": [{"category": "currency", /* gems */ "amount": 5,},], }""").Rewards).Amount);

    [Fact]
    public void Entries_with_a_mistake_are_left_out_and_others_hold()
    {
        // Entries names the message types that may be dropped one at a time. Of the amounts 1, 2
        // and 3 only the misspelt second is lost, and the others keep their order.
        var format = new EditedFormat(RewardList.Descriptor) { Entries = [Reward.Descriptor] };
        var json = new EditedJson("gifts.json", """{"rewards": [{"amount": 1}, {"amuont": 2}, {"amount": 3}]}""", format);
        Assert.Single(json.Mistakes);
        Assert.Equal([1u, 3u], ((RewardList)json.ToMessage()).Rewards.Select(static reward => reward.Amount));
    }

    /// <summary>That the name is missing shows only beside the others.</summary>
    [Fact]
    public void An_entry_that_lacks_the_name_of_all_others_is_left_out()
    {
        // The middle mission has a valid field and is faulty only by comparison, which Checks asks
        // for here. It is dropped like any faulty entry, leaving "a" and "b".
        var format = new EditedFormat(ConfigMissions.Descriptor) { Entries = [ConfigMission.Descriptor], Checks = EditedCheck.General };
        var json = new EditedJson("missions.json", """{"missions": [{"type": "a"}, {"targetScores": [1]}, {"type": "b"}]}""", format);
        Assert.Equal("missions.json(1): \"type\" is missing here.", Assert.Single(json.Mistakes));
        Assert.Equal(["a", "b"], ((ConfigMissions)json.ToMessage()).Missions.Select(static mission => mission.Type));
    }

    /// <summary>The file holds only the map or the list, without the message that contains it.</summary>
    [Theory]
    [InlineData("", "gifts.json(1): the file is empty.")]
    [InlineData("""{"a": {"types": {}}""", "gifts.json(1): the file ends too early: a } or ] is missing here or before.")]
    [InlineData("""{"a": {"types": {}}}}""", "gifts.json(1): '}' is invalid after a single JSON value. Expected end of data.")]
    [InlineData("""{"a": {"types": {}}, "b": {}, "a": {}}""", "gifts.json(1): \"a\" stands there twice, and the first one holds.")]
    public void Files_that_are_a_map_are_judged_as_they_stand_there(string text, string mistake) =>
        Assert.Equal(mistake, Assert.Single(new EditedJson("gifts.json", text, new EditedFormat(ConfigChest.Descriptor) { Only = "groups" }).Mistakes));

    [Fact]
    public void Unknown_names_can_be_put_up_with()
    {
        var mistakes = new List<string>();
        // One unknown name is at the top and one inside an entry. Both are skipped and the amount
        // of 3 arrives, yet Read still notes both in the list, so the editor can be told of them.
        IMessage list = EditedJson.Read("gifts.json", """{"rewardz": 1, "rewards": [{"amuont": 2, "amount": 3}]}""", new EditedFormat(RewardList.Descriptor) { SkipsUnknownNames = true }, mistakes);
        Assert.Equal(2, mistakes.Count);
        Assert.Equal(3u, ((RewardList)list).Rewards[0].Amount);
    }

    /// <summary>
    /// The format does not skip unknown names, so a text passed here may use only fields that
    /// RewardList and its messages have.
    /// </summary>
    private static RewardList Read(string text) => (RewardList)EditedJson.Read("gifts.json", text, new EditedFormat(RewardList.Descriptor));
}
