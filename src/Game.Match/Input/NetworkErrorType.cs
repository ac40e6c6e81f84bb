namespace Game.Match.Input;

/// <summary>The reasons why the server refuses a player's input.</summary>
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
