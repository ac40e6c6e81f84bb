using Game.Platform.Clock;
using Game.Platform.Texts;

namespace Game.Testing;

/// <summary>Gives every test a runtime of its own, current on its thread, with empty folders.</summary>
public abstract class RuntimeTest : IDisposable
{
    private readonly Runtime.Scope _scope;
    private readonly string _folder = Path.Combine(Path.GetTempPath(), $"thicket-{Guid.NewGuid():N}");

    /// <param name="clock">The machine's own unless given.</param>
    /// <param name="findsMadeFiles">Else it makes every model and sound itself.</param>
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
        // No test asks the servers of the world for the time.
        Runtime.Set(new TimeSourcesData());
        Runtime.Log.Received += Logged.Add;
    }

    protected Runtime Runtime { get; }

    protected List<LogEntry> Logged { get; } = [];

    public virtual void Dispose()
    {
        // The runner prints this beside the failure of a test, and leaves it out for the others.
        foreach (var entry in Logged.ToArray().Where(static entry => entry.Type >= LogType.Error))
            TestContext.Current.TestOutputHelper?.WriteLine($"logged: {entry}");

        _scope.Dispose();
        Runtime.Dispose();
        MadeFiles.Keep(Runtime.Options);
        if (Directory.Exists(_folder))
            Directory.Delete(_folder, recursive: true);

        GC.SuppressFinalize(this);
    }

    /// <summary>All texts of the game in a language, by their keys.</summary>
    protected static IReadOnlyDictionary<string, string> TextsIn(string language)
    {
        LocalizationManager.Initialize();
        LocalizationManager.StartSetPreferredLanguage(language);
        return LocalizationManager.GetCurrentLanguageStrings();
    }

    /// <summary>Lets time pass until something has ended. It passes only a few times as fast as outside: who waits for another thread's answer may give up.</summary>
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
