/*
 * Checks how Moderation.Read turns an operator's typed words into arguments. One test lists
 * commands with the values they must give, the other lists commands that must give null, so that a
 * slip of the keyboard has no effect.
 */
using Thicket.Serve;

namespace Thicket.Tests;

public sealed class ModerationWordsTests
{
    /// <summary>
    /// Units add up: "1d12h" is 24 + 12 = 36 hours, or 129,600 seconds. "forever" and "0" both give
    /// zero seconds, and only IsForGood tells them apart. A warning without a subject falls back to
    /// "code-of-conduct", and the role "none" becomes an empty detail.
    /// </summary>
    [Theory]
    [InlineData("ban Otto 3d", 3 * 24 * 60 * 60, "")]
    [InlineData("ban Otto 1d12h cheating", 36 * 60 * 60, "cheating")]
    [InlineData("ban Otto forever", 0, "", true)]
    [InlineData("mute Otto 0", 0, "")]
    [InlineData("warn Otto", 0, "code-of-conduct")]
    [InlineData("warn Otto self-harm", 0, "self-harm")]
    [InlineData("role Otto vip_gold", 0, "vip_gold")]
    [InlineData("role Otto none", 0, "")]
    public void Commands_are_read_as_they_are_documented(string command, long seconds, string detail, bool isForGood = false)
    {
        var words = command.Split(' ');
        var args = Moderation.Read(words[0], words[1..])!;
        Assert.Equal(("Otto", seconds, detail, isForGood), (args.Player, args.Seconds, args.Detail, args.IsForGood));
    }

    /// <summary>A month instead of an intended minute would ban a player for far too long, and a ban without a duration would last forever.</summary>
    [Theory]
    [InlineData("ban Otto")]
    [InlineData("ban Otto 30m")]
    [InlineData("ban Otto 3")]
    [InlineData("ban Otto -3d")]
    [InlineData("ban Otto 0d")]
    [InlineData("ban Otto 3d4")]
    [InlineData("ban Otto 99999999999999999999d")]
    [InlineData("ban Otto 3d cheater")]
    [InlineData("mute Otto 3d cheating")]
    [InlineData("role Otto king")]
    public void What_makes_no_sense_does_nothing(string command)
    {
        // The first word is the command and the rest are its arguments, the name included.
        var words = command.Split(' ');
        Assert.Null(Moderation.Read(words[0], words[1..]));
    }
}
