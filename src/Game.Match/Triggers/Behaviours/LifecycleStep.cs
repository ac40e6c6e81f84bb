namespace Game.Match.Triggers;

/// <summary>How far a player's object is.</summary>
public enum LifecycleStep
{
    Wake,
    Start,
    FixedTick,
}
