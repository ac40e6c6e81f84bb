/*
 * Checks how addresses are built, which of them may carry passwords, and how a request travels to
 * a local server and back.
 */
using System.Collections.Specialized;
using Game.Platform.Web;
using Game.Testing;

namespace Game.Platform.Tests.Web;

[Trait("Starts", "servers")]
public sealed class SecureNetworkingTests : RuntimeTest
{
    /// <summary>
    /// The slash between the parts may come from either side. The one at the end goes in the first
    /// case, where the path also begins with a slash, and stays in the second.
    /// </summary>
    [Theory]
    [InlineData("https://a.b", "/config/", "https://a.b/config")]
    [InlineData("https://a.b/", "config/", "https://a.b/config/")]
    public void Base_and_path_are_joined_by_one_slash(string url, string path, string expected) =>
        Assert.Equal(expected, SecureNetworking.BuildAddress(url, path, null));

    /// <summary>
    /// Encryption or this very machine will do. A host that merely begins with "localhost" is
    /// another machine, so the name must be compared as a whole.
    /// </summary>
    [Theory]
    [InlineData("https://a.b/config", true)]
    [InlineData("http://127.0.0.1:80/config", true)]
    [InlineData("http://a.b/config", false)]
    [InlineData("http://localhost.a.b/config", false)]
    public void Passwords_go_where_nobody_else_reads_them(string address, bool isPrivate) => Assert.Equal(isPrivate, SecureNetworking.IsPrivate(address));

    [Fact]
    public void Queries_are_escaped_and_answers_arrive_on_the_main_thread()
    {
        using var server = new LocalServer();
        server.Answers["/config"] = "文";
        // A repeated key is sent twice, an empty value is left out, and reserved or non-ASCII
        // characters are escaped in keys as well as values: é becomes its two UTF-8 bytes.
        var query = new NameValueCollection { { "a", "x&y" }, { "a", "2" }, { "empty", "" }, { "abt[é]", "1" } };
        SecureNetworking.Response? answer = null;
        SecureNetworking.Get(server.Address, "/config", "", "", response => answer = response, query);
        // The answer is handed over in a frame, so waiting has to run frames too.
        SpinWait.SpinUntil(() => { Frames(1); return answer != null; }, TimeSpan.FromSeconds(30));
        Assert.Equal((true, 200, "文"), (answer!.IsSuccess, answer.StatusCode, answer.DataAsText));
        Assert.Equal("/config?a=x%26y&a=2&abt%5B%C3%A9%5D=1", Assert.Single(server.Asked));
    }
}
