/*
 * Checks how an address is split into scheme, path and arguments, by parsing each row and joining
 * the arguments into one text.
 */
using Game.LiveOps.Popups;

namespace Game.LiveOps.Tests.Popups;

public sealed class PageTextTests
{
    /// <summary>
    /// A repeated key gathers its values, so x=1 and x=2 give "x=1,2", and %26 is decoded only
    /// after the split at "&amp;". A word without "=" is dropped, while "=1" keeps its empty key.
    /// </summary>
    [Theory]
    [InlineData("popuptool://close", "popuptool", "close", "")]
    [InlineData("popuptool://buyoffer?offerIndex=2", "popuptool", "buyoffer", "offerIndex=2")]
    [InlineData("https://a.b:8080/C/d?x=1&y=a%26b&x=2", "https", "a.b:8080/C/d", "x=1,2;y=a&b")]
    [InlineData("https://a.b/", "https", "a.b/", "")]
    [InlineData("https://a.b/?x=1", "https", "a.b", "x=1")]
    [InlineData("popuptool://CLOSE", "popuptool", "CLOSE", "")]
    [InlineData("yarvo-claim://code-aB1", "yarvo-claim", "code-aB1", "")]
    [InlineData("yarvo-media://https://a.b/c", "yarvo-media", "https://a.b/c", "")]
    [InlineData("popuptool://shop?gold&=1", "popuptool", "shop", "=1")]
    [InlineData("shop", "", "", "")]
    public void An_address_is_a_message(string address, string scheme, string path, string arguments)
    {
        var message = WebViewMessage.Parse(address);
        Assert.Equal((scheme, path, arguments), (message.Scheme, message.Path, string.Join(';', message.Args.Select(static pair => $"{pair.Key}={pair.Value}"))));
    }
}
