namespace Game.Match.Input;

/// <summary>Why the server refused a player's input.</summary>
public enum NetworkErrorType : short
{
    None,
    HealWithFullLife,
    NotConsumableSlot,
    NoConsumableInSlot,
    SceneObjectNull,
    MoveAlreadyApplied,
    CantUse,
}
