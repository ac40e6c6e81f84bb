using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;

namespace Game.Match.Specials;

/// <summary>On the server, locks a player's movement while they charge a dash, until they release the button or are knocked down.</summary>
public sealed class DashCharge : GameBehaviour, IHealth
{
    private const int Endless = -1;

    private int _firstTick;

    /// <summary>Ticks since the charge began.</summary>
    public int Ticks => Tick - _firstTick;

    public void Release()
    {
        if (GetComponent<MovementController>() is { } movement)
            movement.UnlockMovement(LockOrigin.Unknown, 0);

        this.Destroy();
    }

    void IHealth.OnFall() => Release();

    protected override void AwakeCallback()
    {
        _firstTick = Tick;
        GetComponent<MovementController>()!.LockMovement(LockOrigin.Unknown, Endless, int.MaxValue);
    }
}
