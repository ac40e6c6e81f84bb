/*
 * Enters a fresh Runtime before each test, gathers its log in Logged, and leaves the runtime
 * before disposing of it.
 */
using Engine;

namespace Game.Tests;

/// <summary>Gives every test a runtime of its own, current on its thread.</summary>
public abstract class RuntimeTest : IDisposable
{
    private readonly Runtime.Scope _scope;

    protected RuntimeTest()
    {
        _scope = Runtime.Enter();
        // Logged exists by now, because property initialisers run before the constructor's body.
        Runtime.Log.Received += Logged.Add;
    }

    protected Runtime Runtime { get; } = new();

    protected List<LogEntry> Logged { get; } = [];

    public void Dispose()
    {
        _scope.Dispose();
        Runtime.Dispose();
        GC.SuppressFinalize(this);
    }

    protected void Frames(int count, double seconds = 1.0 / 60)
    {
        for (; count > 0; count--)
            Runtime.Frame(seconds);
    }
}
