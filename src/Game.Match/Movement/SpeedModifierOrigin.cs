namespace Game.Match.Movement;

/// <summary>The causes of temporary changes of speed.</summary>
public enum SpeedModifierOrigin
{
    Default,
    Howl,
    EggLandmine,
}
