using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>Delays an attack by some ticks.</summary>
[Reusable]
public sealed partial class BufferController : GameBehaviour, IGameFixedUpdateObserver
{
    private Action? _action;
    private int _releaseTick;

    public void SetupBuffer(int waitTime, Action executableAction) =>
        (_action, _releaseTick) = (executableAction, GameCore.Tick + waitTime);

    /// <summary>Starts the attack earlier, but not before the given tick.</summary>
    public void ReleaseFrom(int tick)
    {
        _releaseTick = Math.Min(_releaseTick, tick - 1);
        FixedUpdateLoop();
    }

    public void FixedUpdateLoop()
    {
        if (_action is not { } action || GameCore.Tick <= _releaseTick)
            return;

        _action = null;
        action();
        this.Destroy();
    }
}
