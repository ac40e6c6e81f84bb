namespace Game.Match.Movement;

/// <summary>What made a character faster or slower for a while.</summary>
public enum SpeedModifierOrigin
{
    Default,
    Howl,
    EggLandmine,
}
