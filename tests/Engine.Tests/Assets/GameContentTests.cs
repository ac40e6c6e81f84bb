namespace Engine.Tests.Assets;

public sealed class GameContentTests
{
    /// <summary>Types of other assemblies are unknown here; their tests check the files that need them.</summary>
    [Fact]
    public void EveryFileOfTheGameLoads()
    {
        using var runtime = new Runtime();
        using var scope = runtime.Enter();
        Assert.Empty(AssetDatabase.Current.Main.Check());
        Assert.Equal(0, LayerNames.Current.Find("Default"));
    }
}
