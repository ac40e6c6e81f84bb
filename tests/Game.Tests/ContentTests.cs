/*
 * Includes the content types of Damping's assembly, then expects the main asset database to check
 * without problems.
 */
using Engine;
using Game.Foundation;

namespace Game.Tests;

public sealed class ContentTests : RuntimeTest
{
    [Fact]
    public void EveryFileLoads()
    {
        ContentTypes.Include(typeof(Damping).Assembly);
        var content = AssetDatabase.Current.Main;
        Assert.Empty(content.Check());
        // An empty database would pass the check above.
        Assert.NotEmpty(content.AssetNames);
    }
}
