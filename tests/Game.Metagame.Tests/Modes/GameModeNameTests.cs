using Game.Account.Modes;

namespace Game.Metagame.Tests.Modes;

public sealed class GameModeNameTests : RuntimeTest
{
    [Fact]
    public void Every_mode_has_a_name()
    {
        var texts = TextsIn("en");
        Assert.All(Enum.GetValues<GameModeType>(), mode => Assert.Contains(mode.GetNameKey(), texts.Keys));
    }
}
