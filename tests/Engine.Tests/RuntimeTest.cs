namespace Engine.Tests;

/// <summary>Gives a test its own runtime, whose frames the test runs.</summary>
public abstract class RuntimeTest : IDisposable
{
    private readonly Runtime.Scope _scope;

    protected RuntimeTest()
    {
        Runtime = new Runtime(new RuntimeOptions { RealClock = RealClock }) { Random = new RandomSource(7) };
        Runtime.Log.Received += entry => Logged.Add(entry);
        _scope = Runtime.Enter();
    }

    protected ManualClock RealClock { get; } = new();
    protected Runtime Runtime { get; }
    protected List<LogEntry> Logged { get; } = [];

    public virtual void Dispose()
    {
        // The test runner prints this output for failed tests only.
        foreach (var entry in Logged.ToArray().Where(static entry => entry.Type >= LogType.Error))
            TestContext.Current.TestOutputHelper?.WriteLine($"logged: {entry}");

        _scope.Dispose();
        Runtime.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Runs whole frames of a sixtieth of a second.</summary>
    protected void Frames(int count)
    {
        for (var i = 0; i < count; i++)
            Runtime.Frame(1 / 60.0);
    }

    protected T Create<T>(string name = "Thing") where T : Component, new() => new SceneObject(name).AddComponent<T>();
}
