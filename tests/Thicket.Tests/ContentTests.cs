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
        new FaultCheck(() => content.Check().Select(static problem => $"{problem}")).Run();
        Assert.NotEmpty(content.AssetNames);
    }
}
