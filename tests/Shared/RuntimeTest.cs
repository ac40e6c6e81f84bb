using Game.Platform.Clock;
using Game.Platform.Texts;

namespace Game.Testing;

/// <summary>Base class of tests with a runtime of their own, which is current on the test's thread and has empty folders.</summary>
public abstract class RuntimeTest : IDisposable
{
    private readonly Runtime.Scope _scope;
    private readonly string _folder = Path.Combine(Path.GetTempPath(), $"thicket-{Guid.NewGuid():N}");

    /// <param name="clock">The clock; null for the machine's own.</param>
    /// <param name="findsMadeFiles">Uses the generated models and sounds of earlier tests. Otherwise the runtime generates all of them.</param>
    protected RuntimeTest(IRealClock? clock = null, bool findsMadeFiles = true)
    {
        Runtime = new Runtime(new RuntimeOptions
        {
            PersistentFolder = _folder,
            CacheFolder = Path.Combine(_folder, "cache"),
            MadeFolder = findsMadeFiles ? MadeFiles.Folder : "",
            RealClock = clock ?? new SystemClock(),
        })
        {
            Random = new RandomSource(7),
        };
        _scope = Runtime.Enter();
        // Tests must not ask time servers on the internet.
        Runtime.Set(new TimeSourcesData());
        Runtime.Log.Received += Logged.Add;
    }

    protected Runtime Runtime { get; }

    protected List<LogEntry> Logged { get; } = [];

    public virtual void Dispose()
    {
        // The test runner prints this output only for failed tests.
        foreach (var entry in Logged.ToArray().Where(static entry => entry.Type >= LogType.Error))
            TestContext.Current.TestOutputHelper?.WriteLine($"logged: {entry}");

        _scope.Dispose();
        Runtime.Dispose();
        MadeFiles.Keep(Runtime.Options);
        if (Directory.Exists(_folder))
            Directory.Delete(_folder, recursive: true);

        GC.SuppressFinalize(this);
    }

    /// <summary>Returns all texts of the game in a language, by their keys.</summary>
    protected static IReadOnlyDictionary<string, string> TextsIn(string language)
    {
        LocalizationManager.Initialize();
        LocalizationManager.StartSetPreferredLanguage(language);
        return LocalizationManager.GetCurrentLanguageStrings();
    }

    /// <summary>
    /// Lets time pass until a task completes. It runs only a few times faster than
    /// real time, so that code waiting for other threads does not time out.
    /// </summary>
    protected void Finish(Task task) => Assert.True(SpinWait.SpinUntil(
        () =>
        {
            Thread.Sleep(4);
            Frames(1);
            return task.IsCompleted;
        },
        TimeSpan.FromSeconds(60)));

    protected void Frames(int count, double seconds = 1.0 / 60)
    {
        for (; count > 0; count--)
            Runtime.Frame(seconds);
    }
}
