using Game.Match.Simulation;

namespace Game.Match.Bots;

/// <summary>Runs the decisions of a bot. The interval varies, so that bots do not all decide in the same tick.</summary>
/// <param name="updateTime">Approximate seconds between two runs.</param>
/// <param name="update">Updates the bot's knowledge before each run.</param>
/// <param name="root">Root of the tree.</param>
public sealed class BehaviourTree(float updateTime, Action update, Node root)
{
    private readonly int _updateTicks = Node.DrawTicks(updateTime, 0.8f, 1.2f);
    private int _lastRunTick = GameCore.Tick;

    /// <summary>Resets all nodes, so that the tree can be reused.</summary>
    public void StartOver()
    {
        _lastRunTick = GameCore.Tick;
        root.StartOver();
    }

    /// <summary>Called each tick.</summary>
    public void Run()
    {
        var now = GameCore.Tick;
        if (now - _lastRunTick <= _updateTicks)
            return;

        _lastRunTick = now;
        update();
        root.Run();
    }
}
