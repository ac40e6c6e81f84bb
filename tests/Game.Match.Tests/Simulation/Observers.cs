/*
 * Supplies fixed update observers for tests of execution order. Apart from Ticker, which runs a
 * given action, they add their names to a shared list, and ExecutionDependency names the types
 * they depend on.
 */
using Game.Match.Simulation;

namespace Game.Match.Tests.Simulation;

internal sealed class Ticker(Action action) : IGameFixedUpdateObserver
{
    public void FixedUpdateLoop() => action();
}

internal sealed class First(List<string> heard) : IGameFixedUpdateObserver
{
    public void FixedUpdateLoop() => heard.Add(nameof(First));
}

internal sealed class Second(List<string> heard) : IGameFixedUpdateObserver
{
    [ExecutionDependency(typeof(First))]
    public void FixedUpdateLoop() => heard.Add(nameof(Second));
}

/// <summary>
/// Logs the runtime type, so that derived observers appear under their own names.
/// </summary>
internal class Third(List<string> heard) : IGameFixedUpdateObserver
{
    [ExecutionDependency(typeof(Second), typeof(First))]
    public virtual void FixedUpdateLoop() => heard.Add(GetType().Name);
}

internal sealed class ThirdOverriding(List<string> heard) : Third(heard)
{
    /// <summary>
    /// Overrides without repeating the attribute, unlike ThirdInheriting, which has no method of
    /// its own.
    /// </summary>
    public override void FixedUpdateLoop() => base.FixedUpdateLoop();
}

internal sealed class ThirdInheriting(List<string> heard) : Third(heard);
