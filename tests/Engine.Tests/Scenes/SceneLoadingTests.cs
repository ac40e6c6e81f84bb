/*
 * Checks how scenes load, activate, fail and unload, with the test class itself registered as the
 * source of scene content. ReadAsync hands the scene manager a task that the test completes
 * through _content, so each test decides when content arrives, or that it is missing or broken.
 * The frames that a test runs afterwards carry the load or unload to its end.
 */
namespace Engine.Tests.Scenes;

public sealed class SceneLoadingTests : RuntimeTest, ISceneSource
{
    private readonly TaskCompletionSource<IReadOnlyList<SceneObject>?> _content = new();
    /// <summary>
    /// Set by ReadAsync, so it is null until a scene is loaded. The test that reports progress
    /// relies on Load calling ReadAsync before it returns.
    /// </summary>
    private IProgress<float>? _progress;

    public SceneLoadingTests() => Runtime.Set<ISceneSource>(this);

    private static SceneManager Scenes => Runtime.Current.Scenes;

    [Fact]
    public void AScenePassesThroughItsStates()
    {
        var main = Scenes.Active;
        var loading = Scenes.Load("Arena");
        Scene reported = null!;
        loading.Then(scene => reported = scene);
        _progress!.Report(0.5f);
        // Reading makes up nine tenths of the progress: 0.5 * 0.9 = 0.45.
        Assert.Equal(0.45f, loading.Progress);
        Assert.True(loading.Scene is { IsValid: true, IsLoaded: false });

        // The content is ready, yet five frames must not finish the load while activation is held
        // back; one frame is enough once it is allowed.
        loading.AllowActivation = false;
        _content.SetResult([SceneObject.CreateTemplate("Ground"), SceneObject.CreateTemplate("Tree")]);
        Frames(5);
        Assert.False(loading.IsDone);
        loading.AllowActivation = true;
        Frames(1);
        Assert.Same(loading.Scene, reported);
        Assert.Equal(["Ground", "Tree"], reported.Roots.Select(root => root.Name));
        Assert.Same(main, Scenes.Active);

        Scenes.SetActive(reported);
        // New objects belong to the active scene, so this one goes down with it, while
        // KeepAcrossScenes takes the next one out of it.
        var thing = new SceneObject("Thing");
        var kept = new SceneObject("Kept");
        kept.KeepAcrossScenes();
        var unloading = Scenes.Unload(reported);
        // Unload hands the active role back at once, but the scene stays valid until the next
        // frame.
        Assert.Same(main, Scenes.Active);
        Assert.True(reported is { IsValid: true, IsLoaded: false });
        Frames(1);
        Assert.True(unloading.IsDone);
        Assert.False(reported.IsValid);
        Assert.False(thing.Exists());
        Assert.True(kept.Exists());
        Assert.Same(main, Assert.Single(Scenes.All));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AFailedLoadEndsWithAnInvalidSceneAndALogEntry(bool missing)
    {
        var loading = Scenes.Load("Arena");
        if (missing)
            _content.SetResult(null);
        else
            _content.SetException(new InvalidDataException("broken"));

        Frames(1);
        Assert.True(loading.IsDone);
        Assert.False(loading.Scene.IsValid);
        Assert.Null(Scenes.Find("Arena"));
        Assert.Equal(LogType.Exception, Assert.Single(Logged).Type);
    }

    [Fact]
    public void AFailingListenerHoldsNoSceneUp()
    {
        Scenes.Loaded += static _ => throw new InvalidOperationException("in");
        Scenes.Unloaded += static _ => throw new InvalidOperationException("out");
        // Completed before Load asks for it, so the source's task is already done when it is
        // handed over.
        _content.SetResult([SceneObject.CreateTemplate("Ground")]);
        var loading = Scenes.Load("Arena");
        Frames(2);
        Assert.True(loading is { IsDone: true, Scene.IsLoaded: true });

        var unloading = Scenes.Unload(loading.Scene);
        Frames(1);
        Assert.True(unloading.IsDone);
        Assert.Equal(2, Logged.Count);
    }

    [Fact]
    public void TheLastSceneStays() => Assert.Throws<InvalidOperationException>(() => Scenes.Unload(Scenes.Active));

    public Task<IReadOnlyList<SceneObject>?> ReadAsync(string name, IProgress<float> progress)
    {
        _progress = progress;
        return _content.Task;
    }
}
