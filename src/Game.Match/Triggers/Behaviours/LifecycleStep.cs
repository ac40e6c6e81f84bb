namespace Game.Match.Triggers;

/// <summary>The steps in the life of a player's object.</summary>
public enum LifecycleStep
{
    Wake,
    Start,
    FixedTick,
}
