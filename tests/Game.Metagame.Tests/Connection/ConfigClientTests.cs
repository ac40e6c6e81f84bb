using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Platform.Tests;

namespace Game.Metagame.Tests.Connection;

public sealed class ConfigClientTests : ConnectionTest
{
    private readonly LocalServer _server = new();

    [Fact]
    public void A_configuration_is_downloaded_once()
    {
        _server.Answers["/one"] = """{"configChars":[{"id":"lion"}],"later":1}""";
        var client = CreateClient();
        var (first, second) = (client.GetMetagameConfig("one"), client.GetMetagameConfig("one"));
        Assert.Equal("lion", Wait(first).ConfigChars[0].Id);
        Assert.Same(Wait(first), Wait(second));
        Assert.Equal("one", client.GetHash());

        var later = CreateClient();
        Assert.Equal(("lion", "one"), (Wait(later.GetMetagameConfig("one")).ConfigChars[0].Id, later.GetHash()));
        Assert.Single(_server.Asked);
    }

    /// <summary>What fails leaves the last configuration in place.</summary>
    [Theory]
    [InlineData("missing", "404")]
    [InlineData("broken", "204")]
    public void A_failure_says_what_was_wrong_and_can_be_repeated(string hash, string code)
    {
        _server.Answers["/good"] = "{}";
        _server.Answers["/broken"] = "{";
        Wait(CreateClient().GetMetagameConfig("good"));
        var client = CreateClient();
        for (var i = 0; i < 2; i++)
        {
            var config = client.GetMetagameConfig(hash);
            Until(() => config.IsCompleted);
            Assert.Equal(code, Assert.IsType<RequestException>(config.Exception!.InnerException).Code);
        }

        Assert.Equal("good", client.GetHash());
        Wait(CreateClient().GetMetagameConfig("good"));
        Assert.Equal(["/good", "/" + hash, "/" + hash], _server.Asked);
    }

    public override void Dispose()
    {
        _server.Dispose();
        base.Dispose();
    }

    private MetagameConfigClient CreateClient() => new(_server.Address + "/");
}
