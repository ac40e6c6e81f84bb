namespace Game.Match.Input;

/// <summary>The things that a player can point out to the team.</summary>
public enum NotifyTeamType
{
    None,
    Enemy,
    Droppable,
    Ground,
}
