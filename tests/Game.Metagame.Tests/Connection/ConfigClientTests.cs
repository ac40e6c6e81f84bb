/*
 * Checks how configurations are fetched by their hash, kept on the disk and refused when they are
 * wrong. Serve puts a text on a local server under its hash, and the server's list of requests
 * shows whether a client has downloaded or used its stored copy. Each new client stands for a new
 * start of the game with the same cache folder.
 */
using Game.Account.Configuration;
using Game.Account.Routes;
using Game.Metagame.Connection;

namespace Game.Metagame.Tests.Connection;

[Trait("Starts", "servers")]
public sealed class ConfigClientTests : ConnectionTest
{
    private readonly LocalServer _server = new();

    [Fact]
    public void A_configuration_is_downloaded_once()
    {
        var hash = Serve("""{"configChars":[{"id":"lion"}],"later":1}""");
        var client = CreateClient();
        // Both calls start before either has finished, and they have to share one download and one
        // object.
        var (first, second) = (client.GetMetagameConfig(hash), client.GetMetagameConfig(hash));
        Assert.Equal("lion", Wait(first).ConfigChars[0].Id);
        Assert.Same(Wait(first), Wait(second));
        Assert.Equal(hash, client.GetHash());

        var later = CreateClient();
        Assert.Equal(("lion", hash), (Wait(later.GetMetagameConfig(hash)).ConfigChars[0].Id, later.GetHash()));
        Assert.Single(_server.Asked);
    }

    /// <summary>A damaged configuration would make a game without animals and prices.</summary>
    [Fact]
    public void A_configuration_that_was_damaged_on_the_disk_is_downloaded_again()
    {
        var hash = Serve("""{"configChars":[{"id":"lion"}]}""");
        Wait(CreateClient().GetMetagameConfig(hash));
        // The text "{}" is valid JSON, so parsing alone would not notice the damage; only the
        // comparison with the hash does.
        File.WriteAllText(Path.Combine(Runtime.Options.CacheFolder, "configgameinfo-data"), "{}");
        Assert.Single(Wait(CreateClient().GetMetagameConfig(hash)).ConfigChars);
        Assert.Equal(2, _server.Asked.Count);
    }

    /// <summary>A failed download leaves the last configuration in place. A text that does not match its hash may be forged.</summary>
    [Theory]
    [InlineData("missing", "404")]
    [InlineData("forged", "204")]
    [InlineData(null, "204")]
    public void A_failure_says_what_was_wrong_and_can_be_repeated(string? hash, string code)
    {
        var good = Serve("{}");
        // This text matches its hash but cannot be parsed, so it tests another failure than
        // "forged", where the hash is wrong.
        hash ??= Serve("{");
        _server.Answers["/forged"] = "{}";
        Wait(CreateClient().GetMetagameConfig(good));
        var client = CreateClient();
        for (var i = 0; i < 2; i++)
        {
            var config = client.GetMetagameConfig(hash);
            Until(() => config.IsCompleted);
            Assert.Equal(code, Assert.IsType<RequestException>(config.Exception!.InnerException).Code);
        }

        Assert.Equal(good, client.GetHash());
        Wait(CreateClient().GetMetagameConfig(good));
        // The good text was requested once and then read from the disk, whereas each failed
        // attempt asked the server again.
        Assert.Equal(["/" + good, "/" + hash, "/" + hash], _server.Asked);
    }

    public override void Dispose()
    {
        _server.Dispose();
        base.Dispose();
    }

    private string Serve(string text)
    {
        var hash = ConfigText.HashOf(text);
        _server.Answers["/" + hash] = text;
        return hash;
    }

    private MetagameConfigClient CreateClient() => new(_server.Address + "/");
}
