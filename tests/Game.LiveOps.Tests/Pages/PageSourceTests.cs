/*
 * Checks against a local server that a page is sent again only after it has changed, while a
 * reader gets its text each time.
 */
using Game.LiveOps.Pages;

namespace Game.LiveOps.Tests.Pages;

[Trait("Starts", "servers")]
public sealed class PageSourceTests : RuntimeTest
{
    [Fact]
    public void A_page_that_has_not_changed_does_not_travel_again()
    {
        using var server = new LocalServer { Answers = { ["/news.html"] = "one" } };
        Assert.Equal(["one", "one"], [Read(), Read()]);
        server.Answers["/news.html"] = "two";
        Assert.Equal(["two", "two"], [Read(), Read()]);
        // The second and fourth readings were answered as unchanged. Each reading makes a new
        // PageSource, so the known text outlives the object.
        Assert.Equal(2, server.Unchanged);

        string? Read()
        {
            var reading = new PageSource($"{server.Address}/news.html").ReadPage();
            SpinWait.SpinUntil(
                () =>
                {
                    Frames(1);
                    return reading.IsCompleted;
                },
                TimeSpan.FromMinutes(1));
            return reading.Result;
        }
    }
}
