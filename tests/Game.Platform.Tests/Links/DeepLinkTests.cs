/*
 * Checks that a newer link replaces the requests of the one before, that its parameters are
 * decoded (a%26b becomes a&b), and that consuming a request empties it.
 */
using Game.Platform.Links;

namespace Game.Platform.Tests.Links;

public sealed class DeepLinkTests
{
    [Fact]
    public void A_link_takes_the_place_of_the_one_before_and_is_followed_once()
    {
        var links = new DeepLinkingUtils();
        var changes = 0;
        links.InfoChanged += () => changes++;
        links.Activate("thicket://join?m=ABC");
        links.Activate("thicket://join?m=ABC");
        Assert.True(links.HasMatchRequest);

        links.Activate("https://example.com/?x=1&f=a%26b");
        links.Activate("no link");
        // Four activations raise two changes, and the text that is no link leaves the friend
        // request in place.
        Assert.Equal((2, false), (changes, links.HasMatchRequest));
        Assert.Equal(("a&b", ""), (links.ConsumeFriendRequest(), links.ConsumeFriendRequest()));
    }
}
