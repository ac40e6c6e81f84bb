/*
 * Publishes small asset groups into a folder, serves them from a local web server and checks how
 * AssetSystem downloads, caches, repairs and renews them. The constructor writes the sources and
 * publishes them; a test may then change sources, server or cache before it calls Start and loads
 * groups. Nothing moves by itself: Until runs the frames in which downloads go on, and Finish,
 * Failure, Start and Load all wait through it. A second Runtime with the same options stands for a
 * restarted program, because it shares the cache folder.
 */
using Engine.Ui;
using Game.Platform.Assets;
using Game.Platform.RemoteSettings;
using Game.Platform.Reporting;
using Game.Platform.Sound;

namespace Game.Platform.Tests.Assets;

[Trait("Starts", "servers")]
public sealed class AssetSystemTests : RuntimeTest, IAbTestFeatures
{
    private readonly LocalServer _server = new();
    /// <summary>
    /// The sources that Publish turns into bundles. The server never sees this folder, only the one
    /// that is served.
    /// </summary>
    private readonly string _sources = Directory.CreateTempSubdirectory("published").FullName;

    public AssetSystemTests()
    {
        _server.Folder = Directory.CreateTempSubdirectory("served").FullName;
        Write("party/party.xml", """<PictureGroup sprites="@hat"/>""");
        Write("party/hat.svg", Drawing("#f00"));
        // The text starts with "0 7919 5831", as 2 * 7919 % 10007 is 5831. Its 4000 numbers make
        // the bundle long enough for faults at bytes 3000 and 5000.
        Write("words/Greeting.txt", string.Concat(Enumerable.Range(0, 4000).Select(static number => $"{number * 7919L % 10007} ")));
        Publish();
    }

    private string Cache => Path.Combine(Runtime.Options.CacheFolder, "bundles");
    private bool HasWords => Runtime.Get<AssetDatabase>().LoadText("Greeting") != null;

    public override void Dispose()
    {
        // The server stops before its folder is deleted. One test has disposed it already by then,
        // so LocalServer has to bear a second Dispose.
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
        // Only the list and the words were asked for. The party group waits until somebody loads
        // it.
        Assert.Equal(["/assetbundlecollection.json", "/words.engine3d"], _server.Asked);

        Assert.True(Catalog().ShouldDownloadAsset("party"));
        Assert.NotNull(Load("party")!.GetAsset<Sprite>("hat"));
        Assert.False(Catalog().ShouldDownloadAsset("party"));
        Assert.Same(Load("party"), Load("party"));
        Assert.Null(Load("nothing"));
        var stats = Assets().GetGlobalDownloadStats();
        // Downloaded and total have to agree once the wanted group has come, too.
        Assert.Equal((false, stats.Total), (stats.IsPending, stats.Downloaded));
    }

    [Fact]
    public void What_has_come_stays_until_something_newer_is_published()
    {
        Start();
        var old = Load("party");
        // From here nothing answers at the old address, so the second runtime can only use what
        // the first one left in the cache.
        _server.Dispose();
        using (var offline = new Runtime(Runtime.Options))
        using (offline.Enter())
        {
            Start(offline);
            Assert.NotNull(Load("party", offline));
        }

        using var server = new LocalServer { Folder = _server.Folder };
        // Only the colour changes. That is enough to make the cached party group out of date.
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
        // The first answer stops after 3000 bytes, so the next request goes on from there. That
        // one is damaged at byte 5000, which shows only when the whole is checked, so the third
        // request starts from the beginning.
        _server.Faults.Enqueue(("words", 3000, false));
        _server.Faults.Enqueue(("words", 5000, true));
        Start();
        Until(() => HasWords);
        Assert.Equal(["/words.engine3d", "/words.engine3d from 3000", "/words.engine3d"], _server.Asked.Where(static path => path.Contains("words")));
        Assert.StartsWith("0 7919 ", Runtime.Get<AssetDatabase>().LoadText("Greeting"));
    }

    [Fact]
    public void A_file_that_was_damaged_here_is_fetched_again()
    {
        Start();
        Load("party");
        // The cached file is found by its length, which equals that of the published bundle.
        var file = Directory.GetFiles(Cache).Single(file => new FileInfo(file).Length == new FileInfo(Path.Combine(_server.Folder, "party.engine3d")).Length);
        var content = File.ReadAllBytes(file);
        File.Delete(file);
        // Nine bytes are missing at the end now. The next runtime has to notice this and download
        // the group again instead of failing.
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
        // Writing to /dev/full always fails as if the disk were full, so the system needs that
        // device, as Linux has it. The link sits where the unfinished download is written.
        File.CreateSymbolicLink(Path.Combine(Cache, info.HashString + ".part"), "/dev/full");
        Assert.Contains("No space left", Assert.IsAssignableFrom<IOException>(Fail("party")).Message);
        File.Delete(Path.Combine(Cache, info.HashString + ".part"));
        // With the link gone, the same group loads in the same run: the failure is not remembered.
        Assert.NotNull(Load("party"));

        _server.Asked.Clear();
        // No disk has room for 2 to the power of 60 bytes. The size has to be refused before a
        // request is sent, which the empty list of requests proves; it was cleared for that
        // reason.
        Assert.IsAssignableFrom<IOException>(Failure(Assets().Open(info with { HashString = new string('a', 32), Size = 1L << 60 })));
        Assert.Empty(_server.Asked);
    }

    [Fact]
    public void What_is_published_may_show_what_comes_with_the_program()
    {
        // No source here is called coin, yet Publish must have no complaint.
        Write("party/party.xml", """<PictureGroup sprites="@hat, @coin"/>""");
        Publish();
    }

    /// <summary>
    /// Each row spoils one thing: XML that does not close, a root that is no drawing, a reference
    /// to a missing picture, and an element that is not allowed in a group.
    /// </summary>
    [Theory]
    [InlineData("party/hat.svg", "<svg><path</svg>")]
    [InlineData("party/hat.svg", "<html/>")]
    [InlineData("party/party.xml", """<PictureGroup sprites="@cap"/>""")]
    [InlineData("party/party.xml", "<Process start=\"calc\"/>")]
    public void Nothing_broken_is_published(string file, string text)
    {
        Write(file, text);
        // Write does not throw for bad sources. It returns its complaints, and the first has to
        // name the spoilt file.
        Assert.Equal(file, BundlePublisher.Write(_sources, _server.Folder).First().File);
    }

    /// <summary>
    /// The rows are a hash that is a path, one in capital letters, an entry without groups, one
    /// without a hash, an empty entry and a list without entries. Each ends in one logged error,
    /// while Start itself succeeds.
    /// </summary>
    [Theory]
    [InlineData("""{"assetBundlesInfo": [{"name": "party.engine3d", "hashString": "../../settings", "size": 5, "groups": ["party"]}]}""")]
    [InlineData("""{"assetBundlesInfo": [{"name": "party.engine3d", "hashString": "0123456789ABCDEF0123456789ABCDEF", "size": 5, "groups": ["party"]}]}""")]
    [InlineData("""{"assetBundlesInfo": [{"name": "party.engine3d", "hashString": "0123456789abcdef0123456789abcdef", "size": 5}]}""")]
    [InlineData("""{"assetBundlesInfo": [{"name": "party.engine3d", "size": 5, "groups": ["party"]}]}""")]
    [InlineData("""{"assetBundlesInfo": [null]}""")]
    [InlineData("{}")]
    public void A_list_that_names_other_files_or_makes_no_sense_is_not_followed(string list)
    {
        // This overwrites the good list that the constructor has published.
        File.WriteAllText(Path.Combine(_server.Folder, AssetBundleCollection.FileName), list);
        Start();
        Assert.Null(Load("party"));
        Assert.Single(Logged, static entry => entry.Type == LogType.Error);
    }

    [Fact]
    public void Content_only_comes_where_nobody_can_change_it()
    {
        // A plain http address on another host is refused with one logged error, not with an
        // exception.
        Start(address: "http://example.com");
        Assert.Single(Logged, static entry => entry.Type == LogType.Error);
        Assert.Null(Load("party"));
    }

    [Fact]
    public void Nobody_has_to_wait_for_what_does_not_come()
    {
        var (words, party) = (Path.Combine(_server.Folder, "words.engine3d"), Path.Combine(_server.Folder, "party.engine3d"));
        // The list still names both bundles, but the server has neither of them.
        File.Move(words, words + "x");
        File.Delete(party);
        Start();
        Assert.True(Assets().GetGlobalDownloadStats().IsPending);
        // Pending has to end although nothing came, or a loading screen that waits for it would
        // stay forever.
        Until(() => !Assets().GetGlobalDownloadStats().IsPending);
        Fail("party");
        Assert.False(Assets().GetGlobalDownloadStats().IsPending);

        File.Move(words + "x", words);
        // The words arrive without a new Start or a call for them, so the system keeps trying by
        // itself.
        Until(() => HasWords);
        // The total is the words alone; the party group that failed does not count.
        Assert.Equal(new FileInfo(words).Length, (long)Assets().GetGlobalDownloadStats().Total);
    }

    [Fact]
    public void A_list_that_nobody_could_give_at_the_start_is_asked_for_again()
    {
        var list = Path.Combine(_server.Folder, AssetBundleCollection.FileName);
        File.Move(list, list + "x");
        Start();
        // Start has ended without a list by now. Once the list is back, the system has to find it
        // by itself.
        File.Move(list + "x", list);
        Until(() => HasWords);
    }

    [Fact]
    public void A_game_that_starts_anew_fetches_nothing_twice()
    {
        _server.Faults.Enqueue(("words", 3000, false));
        Start();
        Start();
        Until(() => HasWords);
        Assert.Equal(new FileInfo(Path.Combine(_server.Folder, "words.engine3d")).Length, (long)Assets().GetGlobalDownloadStats().Total);
        // Two requests are the broken one and the one that finishes it. A third would mean that
        // the second Start had begun its own download.
        Assert.Equal(2, _server.Asked.Count(static path => path.Contains("words", StringComparison.Ordinal)));
    }

    [Fact]
    public void Many_bundles_can_come_at_the_same_time()
    {
        string[] groups = [.. Enumerable.Range(0, 60).Select(static number => $"group{number}")];
        foreach (var group in groups)
            Write($"{group}/{group}.xml", "<PictureGroup/>");

        Publish();
        Start();
        // All 60 loads are started before the first is waited for.
        Finish(Task.WhenAll(groups.Select(group => Catalog().LoadAssetGroup(group)).ToArray()));
    }

    [Fact]
    public void Sounds_that_are_published_are_heard_also_when_the_game_starts_anew()
    {
        Write("sounds/remote-soundbanks-config.xml", $"""<RemoteSoundbankConfig platformSoundbank="{(OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "macOS" : "Linux")}: banks"/>""");
        Write("sounds/banks.xml", """<RemoteSoundbanksAssetCatalog soundbanks="@Party.xml"/>""");
        // The manager is one shared instance, and it asks this test which features are on.
        RemoteSoundbankAssetGroupManager.Instance.Initialize(this);
        var audio = Runtime.Get<AudioSystem>();
        // Both rounds publish the same bank with another cue. In the second round, Encore is found
        // only if the newer bank has replaced the loaded one.
        foreach (var sound in (string[])["Hooray", "Encore"])
        {
            Write("sounds/Party.xml.txt", $"""<AudioBank><sounds><SoundPatch name="Shout"><layers><item wave="Noise"/></layers></SoundPatch></sounds><cues><item name="{sound}" play="Shout"/></cues></AudioBank>""");
            Publish();
            Start();
            Finish(RemoteSoundbankAssetGroupManager.Instance.LoadAbTestAssetGroup());
            audio.AddFolder(SoundBankListLoader.Folder);
            Finish(audio.LoadBankAsync("Party"));
            Assert.NotEqual(0u, audio.Post(sound));
        }

        Finish(audio.Calculation);
    }

    [Fact]
    public void A_game_that_starts_anew_has_what_is_newest()
    {
        Start();
        Until(() => HasWords);
        Write("words/Greeting.txt", "Hello again");
        Publish();
        // The runtime is the same one, so a second Start has to replace a text that is already
        // loaded.
        Start();
        Until(() => Runtime.Get<AssetDatabase>().LoadText("Greeting") == "Hello again");
    }

    [Fact]
    public void What_was_fetched_can_be_deleted_and_serves_until_the_game_starts_anew()
    {
        Start();
        Until(() => HasWords);
        Assert.NotNull(Load("party"));
        Assets().CleanCache();
        Assert.Empty(Directory.GetFiles(Cache));
        Assert.False(Assets().GetGlobalDownloadStats().IsPending);
        // The group was loaded before the files were deleted, so it still works from memory. Only
        // the new runtime below has to download it again.
        Assert.NotNull(Load("party")!.GetAsset<Sprite>("hat"));

        using var next = new Runtime(Runtime.Options);
        using (next.Enter())
        {
            Start(next);
            Assert.True(next.Get<AssetCatalogWrapper>().ShouldDownloadAsset("party"));
        }
    }

    [Fact]
    public void While_it_is_paused_only_what_somebody_asks_for_comes()
    {
        // The pause has to be set before Start, or the words would begin to load at once.
        Assets().IsPaused = true;
        Start();
        Assert.NotNull(Load("party"));
        // 600 frames of 0.1 seconds are a minute of game time, in which only the group that was
        // asked for may come.
        Frames(600, 0.1);
        Assert.DoesNotContain("/words.engine3d", _server.Asked);
        Assets().IsPaused = false;
        Until(() => HasWords);
    }

    bool IAbTestFeatures.IsAbTestFeatureOn(string key) => true;

    private static string Drawing(string color) => $"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8"><path fill="{color}" d="M0 0 H8 V8 Z"/></svg>""";

    private AssetSystem Assets() => Runtime.Get<AssetSystem>();
    private AssetCatalogWrapper Catalog() => Runtime.Get<AssetCatalogWrapper>();

    private void Write(string path, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(_sources, path))!);
        File.WriteAllText(Path.Combine(_sources, path), text);
    }

    /// <summary>
    /// An empty result means that no source was complained about, so a mistake in a test's own
    /// files shows here.
    /// </summary>
    private void Publish() => Assert.Empty(BundlePublisher.Write(_sources, _server.Folder));

    /// <summary>
    /// The address is a pattern in which {1} takes the file name, as in /words.engine3d. Without
    /// arguments, the test's own runtime and server are used.
    /// </summary>
    private void Start(Runtime? runtime = null, string? address = null) =>
        Finish((runtime ?? Runtime).Get<AssetSystem>().Start((address ?? _server.Address) + "/{1}"), runtime);

    private IAssetDataGroup? Load(string key, Runtime? runtime = null)
    {
        var loading = (runtime ?? Runtime).Get<AssetCatalogWrapper>().LoadAssetGroup(key);
        Finish(loading, runtime);
        return loading.Result;
    }

    private Exception Fail(string key) => Failure(Catalog().LoadAssetGroup(key));

    /// <summary>
    /// Waits without rethrowing and takes the real exception out of the AggregateException. The
    /// task has to fail; for one that succeeds, Exception is null and this line throws.
    /// </summary>
    private Exception Failure(Task task)
    {
        Until(() => task.IsCompleted);
        return task.Exception!.InnerException!;
    }

    private void Finish(Task task, Runtime? runtime = null)
    {
        Until(() => task.IsCompleted, runtime);
        // GetResult throws the original exception of a failed task, so a failure cannot pass
        // unseen.
        task.GetAwaiter().GetResult();
    }

    /// <summary>
    /// Runs a frame before each look at the condition, so at least one frame passes even if it is
    /// true already. After 60 seconds of real time the test fails.
    /// </summary>
    private void Until(Func<bool> condition, Runtime? runtime = null) => Assert.True(SpinWait.SpinUntil(
        () =>
        {
            (runtime ?? Runtime).Frame(0.1);
            return condition();
        },
        TimeSpan.FromSeconds(60)));
}
