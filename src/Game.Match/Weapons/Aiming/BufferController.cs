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

    /// <summary>Starts the attack at once.</summary>
    public void ForceRelease()
    {
        var action = _action;
        _action = null;
        action?.Invoke();
        this.Destroy();
    }

    public void FixedUpdateLoop()
    {
        if (_action != null && GameCore.Tick > _releaseTick)
            ForceRelease();
    }
}
