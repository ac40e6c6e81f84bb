/*
 * Checks the client of the popup service against a local server: the address it asks, how it reads
 * the answer, how it reports failures and which pictures it refuses to fetch. Ask, ResultOf and
 * Wait run frames until a task has ended, because the answers need them to arrive.
 */
using Game.LiveOps.Popups;
using Game.Testing;

namespace Game.LiveOps.Tests.Popups;

[Trait("Starts", "servers")]
public sealed class ApiClientTests : RuntimeTest
{
    [Fact]
    public void The_service_is_asked_by_id_and_language()
    {
        using var server = new LocalServer();
        server.Answers["/api/v1/games/1/popups"] = """{"popups": [{"id": "a", "html": "A", "Category": "ignored", "images": [{"key": "sun.png", "url": "/sun.png", "templateKey": "sun"}]}], "more": 1}""";
        // The path of the given address is replaced. Unknown fields are ignored, and names depend
        // on case, so "Category" leaves the category null.
        var popup = Assert.Single(ResultOf(Ask(new ApiClient(server.Address + "/old/path", "p1", 1))));
        Assert.Equal(("A", null, "sun"), (popup.Html, popup.Category, popup.Images![0].TemplateKey));
        Assert.Equal("/api/v1/games/1/popups?ids=a&ids=b%26&language=pt&playerId=p1", Assert.Single(server.Asked));
    }

    [Theory]
    [InlineData("/lost", 404, "response status code: 404. Should retry")]
    [InlineData("/api/v1/games/1/popups", 200, "exception occurred when parsing and processing response data")]
    public void What_goes_wrong_is_told(string path, int status, string message)
    {
        using var server = new LocalServer();
        // For "/lost" the path that is asked has no answer, which gives 404. Otherwise the answer
        // arrives with 200 but is no JSON.
        server.Answers[path] = "<html>";
        var failure = Assert.IsType<ApiException>(Ask(new ApiClient(server.Address, "", 1)).Exception?.InnerException);
        Assert.Equal((status, message), (failure.StatusCode, failure.Message));
    }

    [Theory]
    [InlineData("https://popups.example", "http://popups.example/sun.png")]
    [InlineData("https://popups.example", "https://localhost/sun.png")]
    [InlineData("https://popups.example", "file:///etc/hostname")]
    [InlineData("http://127.0.0.1:1", "http://popups.example/sun.png")]
    public void Pictures_come_from_where_nobody_reads_along_and_not_from_the_players_machine(string service, string picture)
    {
        var answer = new ApiClient(service, "", 1).DownloadImage(picture, Path.Combine(Runtime.Options.PersistentFolder, "sun.png"));
        // A refusal is the result of the task and not an exception. Even a service on this machine
        // may not name a picture on another host over plain http.
        Assert.EndsWith("is not to be asked.", ResultOf(answer));
    }

    private Task<IReadOnlyList<PopupJsonData>> Ask(ApiClient client)
    {
        var answer = client.GetPopupsById(["a", "b&"], "pt");
        Wait(answer);
        return answer;
    }

    private T ResultOf<T>(Task<T> task)
    {
        Wait(task);
        return task.Result;
    }

    private void Wait(Task task) => Assert.True(SpinWait.SpinUntil(() => { Frames(1); return task.IsCompleted; }, TimeSpan.FromSeconds(60)));
}
