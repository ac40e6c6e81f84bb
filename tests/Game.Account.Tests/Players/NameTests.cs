using Game.Account.Players;

namespace Game.Account.Tests.Players;

public sealed class NameTests
{
    [Theory]
    [InlineData("勇敢的小狮子", true)]
    [InlineData("𠮷野家 7", true)]
    [InlineData("𠮷𠮷𠮷𠮷𠮷𠮷", true)]
    [InlineData("𠮷𠮷𠮷𠮷𠮷𠮷a", false)]
    [InlineData("lion😀", false)]
    [InlineData("<b>", false)]
    [InlineData(" lion", false)]
    [InlineData("", false)]
    public void Names_are_letters_of_any_script_and_digits(string name, bool isProper) => Assert.Equal(isProper, NameRules.IsProper(name));

    [Theory]
    [InlineData("𠮷野", 3, "𠮷野")]
    [InlineData("𠮷野", 2, "𠮷")]
    [InlineData("a𠮷", 2, "a")]
    public void A_text_that_is_too_long_ends_with_a_whole_letter(string text, int limit, string expected) => Assert.Equal(expected, text.Shorten(limit));
}
