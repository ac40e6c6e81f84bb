using Game.Match.Simulation;

namespace Game.Match.Bots;

/// <summary>Runs a bot's decisions, each bot's at a pace of its own.</summary>
/// <param name="updateTime">About how many seconds pass between two runs.</param>
/// <param name="update">Looks around before each run.</param>
/// <param name="root">Decides.</param>
public sealed class BehaviourTree(float updateTime, Action update, Node root)
{
    private readonly int _updateTicks = Node.DrawTicks(updateTime, 0.8f, 1.2f);
    private int _lastRunTick = GameCore.Tick;

    /// <summary>Begins as if nothing had been decided before.</summary>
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
