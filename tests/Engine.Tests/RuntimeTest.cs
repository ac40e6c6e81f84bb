namespace Engine.Tests;

/// <summary>Gives a test a runtime of its own, stepped by hand.</summary>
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
        // The runner prints this beside the failure of a test, and leaves it out for the others.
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
