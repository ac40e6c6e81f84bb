namespace Game.Match.Input;

/// <summary>What a player points out to the team.</summary>
public enum NotifyTeamType
{
    None,
    Enemy,
    Droppable,
    Ground,
}
