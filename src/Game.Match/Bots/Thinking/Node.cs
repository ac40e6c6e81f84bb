using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Bots;

/// <summary>A step of a bot's decisions, which answers whether it was taken.</summary>
public abstract class Node
{
    public abstract bool Run();

    /// <summary>Forgets what it has done.</summary>
    public virtual void StartOver()
    {
    }

    /// <summary>The ticks of a time, drawn a little differently for each bot so that they do not act in step.</summary>
    internal static int DrawTicks(float seconds, float least, float most) =>
        (int)(GameCore.ToTicks((int)(seconds * 1000)) * GameCore.GameRandom.Range(least, most));
}

/// <summary>Does something.</summary>
public sealed class ActionNode(Action action) : Node
{
    public override bool Run()
    {
        action();
        return true;
    }
}

/// <summary>Goes on if something is true; that alone decides the answer.</summary>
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

/// <summary>Goes on now and then.</summary>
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

/// <summary>Goes on with a probability.</summary>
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

/// <summary>Takes all steps.</summary>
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

/// <summary>Takes the first step that can be taken.</summary>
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

/// <summary>Takes one step after the other until one cannot be taken.</summary>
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

/// <summary>Takes a step and calls it taken.</summary>
public sealed class SucceederNode(Node node) : Node
{
    public override void StartOver() => node.StartOver();

    public override bool Run()
    {
        node.Run();
        return true;
    }
}
