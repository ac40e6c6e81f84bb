using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Bots;

/// <summary>Node of a behaviour tree. Running it returns true if it succeeded.</summary>
public abstract class Node
{
    public abstract bool Run();

    /// <summary>Resets the node's state.</summary>
    public virtual void StartOver()
    {
    }

    /// <summary>Converts seconds to ticks, with a random factor so that bots do not act in step.</summary>
    internal static int DrawTicks(float seconds, float least, float most) =>
        (int)(GameCore.ToTicks((int)(seconds * 1000)) * GameCore.GameRandom.Range(least, most));
}

/// <summary>Runs an action and succeeds.</summary>
public sealed class ActionNode(Action action) : Node
{
    public override bool Run()
    {
        action();
        return true;
    }
}

/// <summary>Runs the child if a condition is true. Only the condition decides about success.</summary>
public sealed class ConditionNode(Func<bool> condition, Node? node = null) : Node
{
    public override void StartOver() => node?.StartOver();

    public override bool Run()
    {
        if (!condition())
            return false;

        node?.Run();
        return true;
    }
}

/// <summary>Runs the child at most once per cooldown.</summary>
public sealed class CooldownNode(float cooldownSec, Node node) : Node
{
    private readonly int _cooldownTicks = DrawTicks(cooldownSec, 0.9f, 1.2f);
    private int _lastRunTick = GameCore.Tick;

    public override void StartOver()
    {
        _lastRunTick = GameCore.Tick;
        node.StartOver();
    }

    public override bool Run()
    {
        var now = GameCore.Tick;
        if (now - _lastRunTick <= _cooldownTicks)
            return false;

        _lastRunTick = now + (int)(GameCore.GameRandom.Range(0, 0.1f) * _cooldownTicks);
        return node.Run();
    }
}

/// <summary>Runs the child with a probability.</summary>
public sealed class RandomNode(float prob, Node node) : Node
{
    public override void StartOver() => node.StartOver();

    public override bool Run()
    {
        if (GameCore.GameRandom.NextDouble() >= prob)
            return false;

        node.Run();
        return true;
    }
}

/// <summary>Runs all children.</summary>
public sealed class RunAllNodes(params Node[] nodes) : Node
{
    public override void StartOver()
    {
        foreach (var node in nodes)
            node.StartOver();
    }

    public override bool Run()
    {
        foreach (var node in nodes)
            node.Run();

        return true;
    }
}

/// <summary>Runs the children in order until one succeeds.</summary>
public sealed class SelectorNode(params Node[] nodes) : Node
{
    public override void StartOver()
    {
        foreach (var node in nodes)
            node.StartOver();
    }

    public override bool Run()
    {
        foreach (var node in nodes)
        {
            if (node.Run())
                return true;
        }

        return false;
    }
}

/// <summary>Runs the children in order until one fails.</summary>
public sealed class SequenceNode(params Node[] nodes) : Node
{
    public override void StartOver()
    {
        foreach (var node in nodes)
            node.StartOver();
    }

    public override bool Run()
    {
        foreach (var node in nodes)
        {
            if (!node.Run())
                return false;
        }

        return true;
    }
}

/// <summary>Runs the child and succeeds in any case.</summary>
public sealed class SucceederNode(Node node) : Node
{
    public override void StartOver() => node.StartOver();

    public override bool Run()
    {
        node.Run();
        return true;
    }
}
