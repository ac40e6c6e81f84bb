using Thicket.Content;

namespace Thicket.Tests;

public sealed class ContentTests
{
    [Fact]
    public void Every_file_loads()
    {
        GameContent.IncludeTypes();
        using var runtime = new Runtime();
        using var scope = runtime.Enter();
        var content = Runtime.Current.Get<AssetDatabase>().Main;
        Assert.Empty(content.Check());
        Assert.NotEmpty(content.AssetNames);
    }
}
