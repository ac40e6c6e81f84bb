using Game.Platform.Texts;
using Game.Testing;

namespace Game.Platform.Tests.Texts;

[Trait("Starts", "servers")]
public sealed class RemoteTextsTests : RuntimeTest
{
    private const string Service = "/api/url/localization";

    private readonly LocalServer _server = new();
    private readonly RemoteAssetsClient _client;

    public RemoteTextsTests()
    {
        _client = new RemoteAssetsClient(_server.Address, "a&b", 1234);
        LocalizationManager.Initialize();
        Await(Localization.SetPreferredLanguageAsync("en"));
    }

    private string Folder => Path.Combine(Runtime.Options.PersistentFolder, "RemoteLocalization");

    [Fact]
    public void Newer_texts_show_at_once_and_after_a_restart()
    {
        Offer("en", "1.0.1", """{"vrel_i18n_version": "1.0.1", "character_lion": "King"}""");
        Assert.Equal(LocalizationStatus.SameLanguageDownloaded, Download());
        Assert.Equal(("King", "Tiger"), (Localize("character_lion"), Localize("character_tiger")));
        Assert.Equal(Service + "?language=en&platform=android&buildNumber=1234&projectName=a%26b", _server.Asked[0]);
        Assert.Equal(LocalizationStatus.Latest, Download());

        using var next = new Runtime(Runtime.Options);
        using (next.Enter())
        {
            LocalizationManager.Initialize();
            Await(Localization.SetPreferredLanguageAsync("en"), next);
            Assert.Equal("King", Localize("character_lion"));
        }
    }

    [Theory]
    [InlineData("en", "1.0.0", "{}", LocalizationStatus.UserCancel)] // not newer than the game's own texts
    [InlineData("en", "2", "{}", LocalizationStatus.UserCancel)] // no version
    [InlineData("pt", "1.0.1", """{"vrel_i18n_version": "1.0.1"}""", LocalizationStatus.DifferentLanguageDownloaded)]
    [InlineData("en", "1.0.1", """{"vrel_i18n_ver""", LocalizationStatus.DownloadS3Error)] // an incomplete file
    [InlineData("../../evil", "1.0.1", """{"vrel_i18n_version": "1.0.1"}""", LocalizationStatus.ServerError)]
    public void Only_whole_newer_tables_of_real_languages_are_kept(string language, string version, string table, LocalizationStatus expected)
    {
        Offer(language, version, table);
        Assert.Equal(expected, Download());
        Assert.Equal("Lion", Localize("character_lion"));
        string[] kept = Directory.Exists(Folder) ? [.. Directory.GetFiles(Folder).Select(static file => Path.GetFileName(file)).Order()] : [];
        string[] wanted = expected == LocalizationStatus.DifferentLanguageDownloaded ? ["pt.json", "pt_meta.json"] : [];
        Assert.Equal(wanted, kept);
    }

    [Theory]
    [InlineData("file:///etc/passwd")]
    [InlineData("http://example.com/table")] // without TLS, others could change the texts on the way
    public void Texts_come_from_nowhere_else(string url)
    {
        _server.Answers[Service] = $$$"""{"url": "{{{url}}}", "language": "en", "version": 5, "metadata": {"vrel_i18n_version": "1.0.1"}}""";
        Assert.Equal(LocalizationStatus.ServerError, Download());
        _server.Answers.Clear();
        Assert.Equal(LocalizationStatus.NotFound, Download());
    }

    private void Offer(string language, string version, string table)
    {
        _server.Answers[Service] = $$$"""{"url": "{{{_server.Address}}}/table", "language": "{{{language}}}", "version": 5, "metadata": {"vrel_i18n_version": "{{{version}}}"}}""";
        _server.Answers["/table"] = table;
    }

    private LocalizationStatus Download()
    {
        LocalizationStatus? status = null;
        Await(Localization.DownloadFromRemoteAssetsAsync(_client, (ended, _) => status = ended));
        return status!.Value;
    }

    private void Await(Task task, Runtime? runtime = null)
    {
        SpinWait.SpinUntil(() => { (runtime ?? Runtime).Frame(0.01); return task.IsCompleted; }, TimeSpan.FromSeconds(30));
        Assert.True(task.IsCompletedSuccessfully, task.Exception?.ToString());
    }
}
