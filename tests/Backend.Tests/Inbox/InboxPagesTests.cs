/*
 * Requests inbox pages and pictures over HTTP and compares status, text and media type, with Find
 * supplying the files they come from.
 */
using System.Net;
using Backend.Tests.Web;

namespace Backend.Tests.Inbox;

public sealed class InboxPagesTests : WebTest
{
    /// <summary>
    /// Null content expects 404. A language without a page, such as tr, gets en.html, and so does
    /// ..%2fnews%2fen, which must not lead from summer to the news.
    /// </summary>
    [Theory]
    [InlineData("html?template=main_template_news&language=zh-CN", "新闻", "text/html")]
    [InlineData("html?template=main_template_news&language=tr", "News", "text/html")]
    [InlineData("html/summer?language=en", "Summer", "text/html")]
    [InlineData("html/sun.png", "sun", "image/png")]
    [InlineData("sun.png", "sun", "image/png")]
    [InlineData("news?player=1", "[]", "application/json")]
    [InlineData("html?template=main_template_videos", null, null)]
    [InlineData("html", null, null)]
    [InlineData("html/..%2f..%2fsecret.png", null, null)]
    [InlineData("html/summer?language=..%2fnews%2fen", "Summer", "text/html")]
    public async Task Pages_come_in_the_language_of_the_player(string address, string? content, string? type)
    {
        using var answer = await Client.GetAsync($"/public/vennor-china/{address}");
        Assert.Equal(content == null ? HttpStatusCode.NotFound : HttpStatusCode.OK, answer.StatusCode);
        if (content != null)
            Assert.Equal((content, type), (await answer.Content.ReadAsStringAsync(), answer.Content.Headers.ContentType!.MediaType));
    }

    /// <summary>
    /// Null means that there is no such file. Videos have no entry, hence the 404 for their
    /// template, while html/sun.png and sun.png both end at inbox/sun.png.
    /// </summary>
    protected override byte[]? Find(string name) => name switch
    {
        "inbox/news.json" => "[]"u8.ToArray(),
        "inbox/news/en.html" => "News"u8.ToArray(),
        "inbox/news/zh-CN.html" => "新闻"u8.ToArray(),
        "inbox/summer/en.html" => "Summer"u8.ToArray(),
        "inbox/sun.png" => "sun"u8.ToArray(),
        _ => null,
    };
}
