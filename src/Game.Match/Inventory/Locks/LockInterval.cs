namespace Game.Match.Inventory;

/// <summary>The ticks during which a lock is active, both ends included.</summary>
public readonly record struct LockInterval(int BeginTick, int EndTick)
{
    public bool Holds(int tick) => BeginTick <= tick && tick <= EndTick;
}
