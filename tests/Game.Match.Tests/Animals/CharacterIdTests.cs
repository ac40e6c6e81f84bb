/*
 * Checks that character enums and their text keys convert both ways, and which failed conversions
 * are logged. The log entries gathered in Logged are compared as a whole, so an additional message
 * or another order fails the test.
 */
using Game.Match.Animals;
using Game.Testing;

namespace Game.Match.Tests.Animals;

public sealed class CharacterIdTests : RuntimeTest
{
    [Theory]
    [InlineData(CharacterEnum.Random, "random")]
    [InlineData(CharacterEnum.Fox, "cat")]
    [InlineData(CharacterEnum.BlueMacaw, "bluemacaw")]
    [InlineData(CharacterEnum.Polarbear, "polarbear")]
    public void Characters_have_keys(CharacterEnum character, string key)
    {
        // A key may differ from the enum's name: Fox has the key cat, which is why looking up
        // "fox" fails in the other test.
        Assert.Equal(key, character.ToCharacterId());
        Assert.Equal(character, CharacterExtension.CharIdToCharacterEnum(key));
        Assert.Equal(character, CharacterId.Default(key).CharacterEnum);
    }

    [Fact]
    public void What_has_no_key_is_logged()
    {
        Assert.Null(CharacterEnum.None.ToCharacterId());
        Assert.Null(((NpcEnum)8).ToNpcId());
        Assert.Equal(CharacterEnum.None, CharacterExtension.CharIdToCharacterEnum("fox"));
        // Upper and lower case matter in keys.
        Assert.Equal(CharacterEnum.None, CharacterExtension.CharIdToCharacterEnum("Cat"));
        Assert.Equal(CharacterEnum.None, new CharacterId("guard", 0).CharacterEnum); // a creature, not a player's animal: no error is logged
        Assert.Equal(
            ["There's no character id for None", "There's no character id for 8", "There's no character enum for fox", "There's no character enum for Cat"],
            Logged.Select(entry => entry.Text));
    }
}
