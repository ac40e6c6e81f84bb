/*
 * Registers the types in the assembly of MatchView, then checks that the main asset database has
 * files and reports no errors.
 */
using Game.Platform.Interpolation;
using Game.Screens.Hud;
using Game.Testing;

namespace Game.Screens.Tests;

public sealed class ContentTests : RuntimeTest
{
    [Fact]
    public void EveryFileLoads()
    {
        ContentTypes.Include(typeof(MatchView).Assembly);
        var content = AssetDatabase.Current.Main;
        Assert.Empty(content.Check());
        Assert.NotEmpty(content.AssetNames);
    }
}
