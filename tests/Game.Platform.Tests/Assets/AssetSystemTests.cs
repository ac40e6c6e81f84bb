using Engine.Ui;
using Game.Platform.Assets;
using Game.Platform.Reporting;

namespace Game.Platform.Tests.Assets;

public sealed class AssetSystemTests : RuntimeTest
{
    private readonly LocalServer _server = new();
    private readonly string _sources = Directory.CreateTempSubdirectory("published").FullName;

    public AssetSystemTests()
    {
        _server.Folder = Directory.CreateTempSubdirectory("served").FullName;
        Write("party/party.xml", """<PictureGroup sprites="@hat"/>""");
        Write("party/hat.svg", Drawing("#f00"));
        Write("words/Greeting.txt", string.Concat(Enumerable.Range(0, 4000).Select(static number => $"{number * 7919L % 10007} ")));
        Publish();
    }

    private string Cache => Path.Combine(Runtime.Options.CacheFolder, "bundles");

    public override void Dispose()
    {
        _server.Dispose();
        base.Dispose();
        Directory.Delete(_server.Folder, recursive: true);
        Directory.Delete(_sources, recursive: true);
    }

    [Fact]
    public void Groups_come_when_they_are_wanted_and_all_else_by_itself()
    {
        Start();
        Until(() => !Assets().GetGlobalDownloadStats().IsPending);
        Assert.StartsWith("0 7919 ", Runtime.Get<AssetDatabase>().LoadText("Greeting"));
        Assert.Equal(["/assetbundlecollection.json", "/words.engine3d"], _server.Asked);

        Assert.True(Catalog().ShouldDownloadAsset("party"));
        Assert.NotNull(Load("party")!.GetAsset<Sprite>("hat"));
        Assert.False(Catalog().ShouldDownloadAsset("party"));
        Assert.Same(Load("party"), Load("party"));
        Assert.Null(Load("nothing"));
        var stats = Assets().GetGlobalDownloadStats();
        Assert.Equal((false, stats.Total), (stats.IsPending, stats.Downloaded));
    }

    [Fact]
    public void What_has_come_stays_until_something_newer_is_published()
    {
        Start();
        var old = Load("party");
        _server.Dispose();
        using (var offline = new Runtime(Runtime.Options))
        using (offline.Enter())
        {
            Start(offline);
            Assert.NotNull(Load("party", offline));
        }

        using var server = new LocalServer { Folder = _server.Folder };
        Write("party/hat.svg", Drawing("#0f0"));
        Publish();
        using var next = new Runtime(Runtime.Options);
        using (next.Enter())
        {
            Start(next, server.Address);
            Assert.True(next.Get<AssetCatalogWrapper>().ShouldDownloadAsset("party"));
            Assert.NotSame(old, Load("party", next));
            Until(() => !next.Get<AssetSystem>().GetGlobalDownloadStats().IsPending, next);
            Assert.Equal(3, Directory.GetFiles(Cache).Length);
        }
    }

    [Fact]
    public void A_broken_download_goes_on_and_a_damaged_one_begins_anew()
    {
        _server.Faults.Enqueue(("words", 3000, false));
        _server.Faults.Enqueue(("words", 5000, true));
        Start();
        Until(() => !Assets().GetGlobalDownloadStats().IsPending);
        Assert.Equal(["/words.engine3d", "/words.engine3d from 3000", "/words.engine3d"], _server.Asked.Where(static path => path.Contains("words")));
        Assert.StartsWith("0 7919 ", Runtime.Get<AssetDatabase>().LoadText("Greeting"));
    }

    [Fact]
    public void A_file_that_was_damaged_here_is_fetched_again()
    {
        Start();
        Load("party");
        var file = Directory.GetFiles(Cache).Single(file => new FileInfo(file).Length == new FileInfo(Path.Combine(_server.Folder, "party.engine3d")).Length);
        var content = File.ReadAllBytes(file);
        File.Delete(file);
        File.WriteAllBytes(file, content[..^9]);

        using var next = new Runtime(Runtime.Options);
        using (next.Enter())
        {
            Start(next);
            Assert.NotNull(Load("party", next));
        }
    }

    [Fact]
    public void A_full_disk_stops_only_the_download()
    {
        Start();
        Until(() => !Assets().GetGlobalDownloadStats().IsPending);
        var info = Assets().FindGroup("party")!;
        _server.KnowsParts = false;
        File.CreateSymbolicLink(Path.Combine(Cache, info.HashString + ".part"), "/dev/full");
        Assert.Contains("No space left", Assert.IsAssignableFrom<IOException>(Fail("party")).Message);
        File.Delete(Path.Combine(Cache, info.HashString + ".part"));
        Assert.NotNull(Load("party"));

        _server.Asked.Clear();
        Assert.IsAssignableFrom<IOException>(Failure(Assets().Open(info with { HashString = new string('a', 32), Size = 1L << 60 })));
        Assert.Empty(_server.Asked);
    }

    [Theory]
    [InlineData("../../settings")]
    [InlineData("0123456789ABCDEF0123456789ABCDEF")]
    public void A_list_that_names_other_files_is_not_followed(string hash)
    {
        File.WriteAllText(Path.Combine(_server.Folder, AssetBundleCollection.FileName), $$"""{"assetBundlesInfo": [{"name": "party.engine3d", "hashString": "{{hash}}", "size": 5, "groups": ["party"]}]}""");
        Start();
        Assert.Null(Load("party"));
        Assert.Single(Logged, static entry => entry.Type == LogType.Error);
    }

    [Fact]
    public void Content_only_comes_where_nobody_can_change_it()
    {
        Start(address: "http://example.com");
        Assert.Single(Logged, static entry => entry.Type == LogType.Error);
        Assert.Null(Load("party"));
    }

    private static string Drawing(string color) => $"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8"><path fill="{color}" d="M0 0 H8 V8 Z"/></svg>""";

    private AssetSystem Assets() => Runtime.Get<AssetSystem>();
    private AssetCatalogWrapper Catalog() => Runtime.Get<AssetCatalogWrapper>();

    private void Write(string path, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(_sources, path))!);
        File.WriteAllText(Path.Combine(_sources, path), text);
    }

    private void Publish() => Assert.Empty(BundlePublisher.Write(_sources, _server.Folder));

    private void Start(Runtime? runtime = null, string? address = null) =>
        Finish((runtime ?? Runtime).Get<AssetSystem>().Start((address ?? _server.Address) + "/{1}"), runtime);

    private IAssetDataGroup? Load(string key, Runtime? runtime = null)
    {
        var loading = (runtime ?? Runtime).Get<AssetCatalogWrapper>().LoadAssetGroup(key);
        Finish(loading, runtime);
        return loading.Result;
    }

    private Exception Fail(string key) => Failure(Catalog().LoadAssetGroup(key));

    private Exception Failure(Task task)
    {
        Until(() => task.IsCompleted);
        return task.Exception!.InnerException!;
    }

    private void Finish(Task task, Runtime? runtime = null)
    {
        Until(() => task.IsCompleted, runtime);
        task.GetAwaiter().GetResult();
    }

    private void Until(Func<bool> condition, Runtime? runtime = null) => Assert.True(SpinWait.SpinUntil(
        () =>
        {
            (runtime ?? Runtime).Frame(0.1);
            return condition();
        },
        TimeSpan.FromSeconds(10)));
}
