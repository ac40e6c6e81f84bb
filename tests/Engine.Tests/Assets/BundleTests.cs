/*
 * Checks how assets are found, loaded, cached, reloaded and released, both from the content folder
 * and from pack files. The tests write small files through the fixture, load them, and then change
 * files, clear the cache, run frames or open further runtimes to see which objects stay the same.
 * Assets asks the runtime that is entered at that moment, so entering another one sends the same
 * calls to that runtime's database. Mistakes found while loading arrive as text in Logged.
 */
namespace Engine.Tests.Assets;

public sealed class BundleTests : ContentFolderFixture
{
    /// <summary>
    /// Clearing the cache must not lead to a second Config while held still refers to the first,
    /// and an asset that nobody holds must really be freed.
    /// </summary>
    [Fact]
    public void AnAssetStaysTheSameObjectWhileAnyoneHoldsIt()
    {
        Write("Config.xml", "<SampleAsset title=\"a\"/>");
        Write("Short.xml", "<SampleAsset/>");
        var held = Assets.Load<SampleAsset>("Config")!;
        held.Title = "changed";
        Assets.ClearCache();
        Collect();
        // Using held here also keeps it reachable during the collection above.
        Assert.Same(held, Assets.Load<SampleAsset>("Config"));

        var released = LoadAndRelease();
        Assets.ClearCache();
        Collect();
        Assert.False(released.TryGetTarget(out _));
    }

    [Fact]
    public void AssetsAreFoundByNamePathAndType()
    {
        // A template and a text share the name SampleDoor, and the requested type decides which
        // one is loaded. The name works without its folder, and Game.Big keeps its dot because
        // only the last extension is cut off.
        Write("ui/SampleDoor.xml", "<Template><SampleDoor width=\"4\"/></Template>");
        Write("texts/SampleDoor.txt", "plain");
        Write("Configs/Game.Big.json", "{}");
        Write("many.set.xml", "<Assets>\n<SampleAsset name=\"A\" friend=\"@B\"/>\n<SampleAsset name=\"B\" title=\"b\"/></Assets>");
        Write("User.xml", "<SampleAsset friend=\"@A/B\"/>");
        Assert.Equal(4, Assets.Load<SampleDoor>()!.Width);
        Assert.Same(Assets.Load<SampleDoor>(), Assets.Load<SceneObject>("ui/SampleDoor")!.GetComponent<SampleDoor>());
        Assert.Equal("plain", Assets.LoadText("SampleDoor"));
        Assert.Equal("{}", Assets.LoadText("Configs/Game.Big"));
        Assert.Equal("b", Assets.Load<SampleAsset>("A")!.Friend!.Title);
        Assert.Equal("b", Assets.Load<SampleAsset>("A/B")!.Title);
        Assert.Equal("b", Assets.Load<SampleAsset>("User")!.Friend!.Title);
        // An unknown name and a name that only other types bear both give null, and neither is
        // logged.
        Assert.Null(Assets.Load<SampleAsset>("A/C"));
        Assert.Null(Assets.Load<SampleAsset>("SampleDoor"));
        Assert.Null(Assets.Load<SampleAsset>("Nobody"));
        Assert.Empty(Logged);
    }

    [Fact]
    public void ABrokenAssetIsReportedOnceUntilTheCacheIsCleared()
    {
        Write("Config.xml", "<SampleAsset wrong=\"1\"/>");
        Assert.Null(Assets.Load<SampleAsset>("Config"));
        // The failure is remembered, so this load gives null again without a second report.
        Assert.Null(Assets.Load<SampleAsset>("Config"));
        Assert.Single(Logged);
        Write("Config.xml", "<SampleAsset/>");
        // Drops the remembered failure, so the next load reads the file again.
        Assets.ClearCache();
        Assert.NotNull(Assets.Load<SampleAsset>("Config"));
    }

    [Fact]
    public async Task AsynchronousLoadsGiveTheSameObjectAndCanBeCancelled()
    {
        Write("Config.xml", "<SampleAsset friend=\"@Other\"/>");
        Write("Other.xml", "<SampleAsset title=\"other\"/>");
        var loading = Assets.Main.LoadAsync<SampleAsset>("Config");
        // The token is cancelled before the call. This load must end as cancelled without
        // disturbing the other one for the same asset.
        var cancelled = Assets.Main.LoadAsync<SampleAsset>("Config", new CancellationToken(canceled: true));
        // Runs frames until both tasks are done. The awaits below then find a finished task and go
        // on at once.
        Patience.Until(() => loading.IsCompleted && cancelled.IsCompleted, () => Runtime.Frame(0.01));

        Assert.Equal("other", (await loading)!.Friend!.Title);
        Assert.Same(Assets.Load<SampleAsset>("Config"), await loading);
        Assert.True(cancelled.IsCanceled);
    }

    [Fact]
    public async Task AsynchronousLoadsTellHowFarTheyAre()
    {
        Write("Config.xml", "<SampleAsset friends=\"@A, @B\"/>");
        // B is referred to twice, by Config and by A.
        Write("A.xml", "<SampleAsset friend=\"@B\"/>");
        Write("B.xml", "<SampleAsset/>");
        var steps = new Steps();
        var loading = Assets.Main.LoadAsync<SampleAsset>("Config", progress: steps);
        SpinWait.SpinUntil(() =>
        {
            Runtime.Frame(0.01);
            return loading.IsCompleted;
        }, TimeSpan.FromSeconds(30));
        Assert.Equal(2, (await loading)!.Friends.Count);
        // The values equal 0/1, 1/3, 2/4 and 3/4, so the steps are uneven, and no final 1.00 is
        // reported.
        Assert.Equal(["0.00", "0.33", "0.50", "0.75"], steps.Heard.ConvertAll(static step => step.ToString("0.00")));
    }

    [Fact]
    public void PacksHoldWhatTheFolderHoldsAndUnloadWithIt()
    {
        // The door lies in the folder ui, but the reference finds it by its name alone, in a pack
        // as in a folder.
        Write("source/Config.xml", "<SampleAsset title=\"packed\" doorTemplate=\"@Door\"/>");
        Write("source/ui/Door.xml", "<Template><SampleDoor/></Template>");
        Write("source/Empty.txt", "");
        var file = Path.Combine(Folder, "extra.bundle");
        Assert.Equal(3, PackWriter.Write(Path.Combine(Folder, "source"), file));

        var bundle = Assets.Open(file);
        // Opening the same path again hands back the bundle that is already open, and Find knows
        // it by its file name without the extension.
        Assert.Same(bundle, Assets.Open(file));
        Assert.Same(bundle, Assets.Find("extra"));
        var config = bundle.Load<SampleAsset>("Config")!;
        Assert.Equal("packed", config.Title);
        Assert.Empty(bundle.Check());

        // Disposing the bundle destroys what was loaded from it. The variable config still refers
        // to its object, but that no longer exists, and opening the file again builds a new one.
        bundle.Dispose();
        Assert.False(config.Exists());
        Assert.False(config.DoorTemplate.Exists());
        Assert.Null(Assets.Find("extra"));
        Assert.NotSame(config, Assets.Open(file).Load<SampleAsset>("Config"));
    }

    [Fact]
    public void DamagedPacksAreRefused()
    {
        // The numbers 0 to 499 with spaces between them make 1,889 characters, which gives the
        // loops below content to damage.
        var title = string.Join(' ', Enumerable.Range(0, 500));
        Write("source/Config.xml", $"<SampleAsset title=\"{title}\"/>");
        var file = Path.Combine(Folder, "extra.bundle");
        PackWriter.Write(Path.Combine(Folder, "source"), file);
        var whole = File.ReadAllBytes(file);

        // Cuts the pack to 0, 7, 14 bytes and so on, always short of its full length, so each
        // attempt must be refused on opening.
        for (var length = 0; length < whole.Length; length += 7)
        {
            File.WriteAllBytes(file, whole[..length]);
            Assert.Throws<InvalidDataException>(() => Assets.Open(file));
        }

        // Flips one bit in every third byte. Three results are accepted: the pack is refused, it
        // opens but Check names Config.xml once, or it counts as whole and gives the complete
        // title.
        for (var at = 0; at < whole.Length; at += 3)
        {
            var damaged = (byte[])whole.Clone();
            damaged[at] ^= 0x10;
            File.WriteAllBytes(file, damaged);
            try
            {
                // Must be disposed in every round, as Open would otherwise hand back the bundle of
                // the round before instead of reading the newly damaged file.
                using var bundle = Assets.Open(file);
                if (bundle.IsWhole())
                    Assert.Equal(title, bundle.Load<SampleAsset>("Config")!.Title);
                else
                    Assert.Equal("Config.xml", Assert.Single(bundle.Check()).File);
            }
            catch (InvalidDataException)
            {
                // A refused pack must not stay registered under its name.
                Assert.Null(Assets.Find("extra"));
            }
        }
    }

    [Fact]
    public void ChangedFilesAreTakenOverByTheSameObjects()
    {
        Write("Config.xml", "<SampleAsset id=\"me\" title=\"old\" friend=\"#me\"/>");
        Write("Door.xml", "<Template><SampleDoor width=\"1\"/><Object name=\"Knob\"/><Object name=\"Old\"/></Template>");
        var config = Assets.Load<SampleAsset>("Config")!;
        var door = Assets.Load<SampleDoor>("Door")!;
        // Taken before the change, to show that Knob is matched by name and remains the same
        // object although it moves from the first place to the second.
        var knob = door.Transform.GetChild(0);
        var reloaded = new List<EngineObject>();
        Assets.Reloaded += reloaded.Add;

        Write("Config.xml", "<SampleAsset id=\"me\" title=\"new\" friend=\"#me\"/>");
        Write("Door.xml", "<Template><Object name=\"New\"/><Object name=\"Knob\" position=\"1 0 0\" id=\"k\"/><SampleDoor width=\"2\" handle=\"#k\"/><SampleDoor width=\"3\"/></Template>");
        Assets.Reload(Assets.Main, "Config.xml");
        Assets.Reload(Assets.Main, "Door.xml");
        // Each reload reports the root of its file, in the order of the calls: the asset itself,
        // but for a template the SceneObject and not the component that was asked for.
        Assert.Equal([config, door.SceneObject], reloaded);
        Assert.Equal("new", config.Title);
        Assert.Same(config, config.Friend);
        // The existing door takes the width 2 and another is added with 3. Among the children Old
        // disappears, and the rest follow the order of the new text.
        Assert.Equal([2, 3], door.SceneObject.GetComponents<SampleDoor>().Select(static found => found.Width));
        Assert.Same(knob.SceneObject, door.Handle);
        Assert.Equal(["New", "Knob"], door.Transform.Children.Select(static child => child.Name));
        Assert.Equal(1, knob.LocalPosition.X);

        // A file with a mistake changes nothing: the object keeps its last good values, and the
        // mistake is logged.
        Write("Config.xml", "<SampleAsset wrong=\"1\"/>");
        Assets.Reload(Assets.Main, "Config.xml");
        Assert.Equal("new", config.Title);
        Assert.Same(config, Assets.Load<SampleAsset>("Config"));
        Assert.Single(Logged);
    }

    /// <summary>
    /// The change has to pass through two steps, as Wall uses Gate and Gate uses Door. Only
    /// Door.xml is reloaded, yet the wall loaded before must show the new width.
    /// </summary>
    [Fact]
    public void WhatWasCopiedFromAChangedTemplateFollowsIt()
    {
        Write("Door.xml", "<Template><SampleDoor width=\"1\"/></Template>");
        Write("Gate.xml", "<Template template=\"@Door\"/>");
        Write("Wall.xml", "<Template><Object name=\"Left\" template=\"@Gate\"/></Template>");
        var wall = Assets.Load<SceneObject>("Wall")!;
        Write("Door.xml", "<Template><SampleDoor width=\"2\"/></Template>");
        Assets.Reload(Assets.Main, "Door.xml");
        Assert.Equal(2, wall.GetComponentInChildren<SampleDoor>()!.Width);
    }

    [Fact]
    public void SavedFilesAreFollowedWhileTheProgramRuns()
    {
        Write("Config.xml", "<SampleAsset title=\"old\"/>");
        var config = Assets.Load<SampleAsset>("Config")!;
        Assets.Watch(Assets.Main);
        Write("Config.xml", "<SampleAsset title=\"new\"/>");
        // When a saved file is noticed cannot be foretold, so frames run until the title changes,
        // for 60 seconds at most.
        Assert.True(SpinWait.SpinUntil(
            () =>
            {
                Runtime.Frame(0.01);
                return config.Title == "new";
            },
            TimeSpan.FromSeconds(60)));
    }

    [Fact]
    public void Runtimes_share_no_more_than_the_parsed_text()
    {
        Write("Good.xml", """<SampleAsset _count="1" friend="@Other"/>""");
        Write("Bad.xml", """<SampleAsset colour="1"/>""");
        Write("Other.xml", """<SampleAsset numbers="2"/>""");
        // Dated back by an hour, so that the later Write is certain to give Other.xml a different
        // time.
        Age("Good.xml", "Bad.xml", "Other.xml");
        var first = Assets.Load<SampleAsset>("Good")!;
        // Changes the object of the first runtime only; the second must still read 2 from the file
        // and not 5.
        first.Friend!.Numbers[0] = 5;
        Assets.Load<SampleAsset>("Bad");

        using var second = new Runtime(Runtime.Options);
        List<string> logged = [];
        // Subscribed before the load, so that the report on Bad.xml can be compared with the one
        // the first runtime logged.
        second.Log.Received += entry => logged.Add(entry.Text);
        using (second.Enter())
        {
            var same = Assets.Load<SampleAsset>("Good")!;
            Assert.NotSame(first, same);
            Assert.Equal([2], same.Friend!.Numbers);
            Assert.Null(Assets.Load<SampleAsset>("Bad"));
            Assert.Equal(Logged, logged);
        }

        Write("Other.xml", """<SampleAsset numbers="3"/>""");
        using var third = new Runtime(Runtime.Options);
        using (third.Enter())
            Assert.Equal([3], Assets.Load<SampleAsset>("Other")!.Numbers);
    }

    [Fact]
    public void A_runtime_finds_what_has_changed_since_another_one_opened_the_folder()
    {
        Write("animals/Lion.xml", "<SampleAsset/>");
        Write("many.set.xml", """<Assets><SampleAsset name="Bow"/></Assets>""");
        Age("many.set.xml");
        AgeFolders();
        Assert.Equal(["Lion", "Bow"], Assets.Main.AssetNames);
        Assert.Equal(["Lion", "Bow"], NamesNow());
        Write("many.set.xml", """<Assets><SampleAsset name="Spear"/></Assets>""");
        Assert.Equal(["Lion", "Spear"], NamesNow());
        Age("many.set.xml");
        // Moving a file leaves its content as it was, so here only the new name tells that
        // something has changed.
        File.Move(Path.Combine(Folder, "animals/Lion.xml"), Path.Combine(Folder, "animals/Fox.xml"));
        Assert.Equal(["Fox", "Spear"], NamesNow());

        // Some file systems do not change a folder's time when a file comes.
        AgeFolders();
        NamesNow();
        Write("animals/Bear.xml", "<SampleAsset/>");
        AgeFolders();
        // The folder times have been set back, so the new file is announced by name. The first
        // runtime then lists Fox and Spear as well, where it had last listed Lion and Bow.
        Assets.Reload(Assets.Main, "animals/Bear.xml");
        Assert.Equal(["Bear", "Fox", "Spear"], Assets.Main.AssetNames);

        void AgeFolders()
        {
            // Both folders get the same fixed time, which hides that a file has come or gone in
            // between.
            foreach (var folder in (string[])[Path.Combine(Folder, "animals"), Folder])
                Directory.SetLastWriteTimeUtc(folder, DateTime.UnixEpoch);
        }

        string[] NamesNow()
        {
            using var other = new Runtime(Runtime.Options);
            using var scope = other.Enter();
            // The names are copied into an array before the scope and the runtime are disposed on
            // leaving.
            return [.. Assets.Main.AssetNames];
        }
    }

    /// <summary>Makes files look as if they had last changed an hour ago.</summary>
    private void Age(params string[] files)
    {
        foreach (var file in files)
            File.SetLastWriteTimeUtc(Path.Combine(Folder, file), DateTime.UtcNow.AddHours(-1));
    }

    private static void Collect()
    {
        // The second collection takes what was freed only after the finalizers had run.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
    }

    /// <summary>
    /// Must not be inlined: the strong reference has to end with this method, or it could linger in
    /// the test and keep the asset alive.
    /// </summary>
    [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
    private WeakReference<SampleAsset> LoadAndRelease()
    {

        return new WeakReference<SampleAsset>(Assets.Load<SampleAsset>("Short")!);
    }

    /// <summary>
    /// Adds each value during the call itself. Progress&lt;T&gt; would post the values, and they
    /// could arrive late or out of order.
    /// </summary>
    private sealed class Steps : IProgress<float>
    {
        public List<float> Heard { get; } = [];

        public void Report(float value) => Heard.Add(value);
    }
}
