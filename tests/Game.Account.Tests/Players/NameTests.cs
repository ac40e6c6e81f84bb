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
    [InlineData("\u3164\u3164", false)]
    [InlineData("\U00023164", true)]
    public void Names_are_letters_of_any_script_and_digits(string name, bool isProper) => Assert.Equal(isProper, NameRules.IsProper(name));

    [Theory]
    [InlineData("fuck", false)]
    [InlineData("Motherfucker", false)]
    [InlineData("FUCK you 99", false)]
    [InlineData("f u c k", false)]
    [InlineData("Fvuuck", false)]
    [InlineData("ｆｕｃｋ", false)]
    [InlineData("BigShit", false)]
    [InlineData("sh1t 7", false)]
    [InlineData("大傻逼", false)]
    [InlineData("Scunthorpe", true)]
    [InlineData("Shiitake", true)]
    [InlineData("Pussycat", true)]
    [InlineData("Grape", true)]
    [InlineData("Niger", true)]
    [InlineData("Sniggers", true)]
    [InlineData("Ashita", true)]
    [InlineData("小鸡巴士", true)]
    public void Nobody_is_called_what_is_abuse(string name, bool isProper) => Assert.Equal(isProper, NameRules.IsProper(name));

    [Theory]
    [InlineData("what a f.u.c.k. day", true)]
    [InlineData("you're a Bastard!", true)]
    [InlineData("你这个傻逼，走开", true)]
    [InlineData("傻 逼", true)]
    [InlineData("It is a hit, and a fun cup", false)]
    [InlineData("Is h.i.t. short for hit?", false)]
    [InlineData("我们坐小鸡巴士去", false)]
    [InlineData("", false)]
    public void Abuse_is_found_in_the_middle_of_a_sentence(string text, bool isAbuse) => Assert.Equal(isAbuse, ForbiddenWords.AreInText(text));

    [Theory]
    [InlineData("𠮷野", 3, "𠮷野")]
    [InlineData("𠮷野", 2, "𠮷")]
    [InlineData("a𠮷", 2, "a")]
    public void A_text_that_is_too_long_ends_with_a_whole_letter(string text, int limit, string expected) => Assert.Equal(expected, text.Shorten(limit));
}
