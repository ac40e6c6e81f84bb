using Backend.Hosting;
using Backend.Storage;
using Backend.Web;
using Game.Account.Configuration;
using Game.Account.Inbox;

namespace Backend.Inbox;

/// <summary>Reads the list of inbox news that operators edit beside the pages.</summary>
internal sealed class NewsBook(World world)
{
    public const string File = "inbox/news.json";

    private readonly EditedPlans _plans = world.Get<EditedPlans>();
    private EditedJson? _json;
    private HttpAnswer _answer = HttpAnswer.Refuse(404);

    /// <summary>Finds missing fields without which clients do not show the news.</summary>
    public static IEnumerable<EditedMistake> Check(PlannedNews news)
    {
        if (news.Id.Length == 0)
            yield return new EditedMistake(PlannedNews.IdFieldNumber, "news need an \"id\".");

        if (!NewsTypes.All.Contains(news.Type))
            yield return EditedMistake.Unknown(PlannedNews.TypeFieldNumber, "type", news.Type, NewsTypes.All);

        if (news.ReleaseEpoch <= 0)
            yield return new EditedMistake(PlannedNews.ReleaseEpochFieldNumber, "news need a \"releaseEpoch\", the Unix seconds of their day.");
    }

    /// <remarks>If the edited file is invalid, the last valid list is served.</remarks>
    public HttpAnswer Read()
    {
        var json = _plans.Read(File);
        if (json != _json && json is not { Content: null })
            _answer = json == null ? HttpAnswer.Refuse(404) : HttpAnswer.Of(json.Content!["news"]!.ToJsonString(), HttpAnswer.Json).WithTag();

        _json = json;
        return _answer;
    }
}

/// <summary>Serves the list of news to clients, which then show a badge on the inbox.</summary>
internal sealed class NewsPage(Transaction transaction) : IHttpHandler
{
    [HttpRoute("GET", "/public/vennor-china/news")]
    public async Task<HttpAnswer> Tell(HttpCall call) => transaction.Shared<NewsBook>().Read();
}
