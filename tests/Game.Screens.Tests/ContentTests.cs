using Game.Platform.Interpolation;
using Game.Testing;

namespace Game.Screens.Tests;

public sealed class ContentTests : RuntimeTest
{
    [Fact]
    public void EveryFileLoads()
    {
        ContentTypes.Include(typeof(Damping).Assembly);
        var content = AssetDatabase.Current.Main;
        Assert.Empty(content.Check());
        Assert.NotEmpty(content.AssetNames);
    }
}
