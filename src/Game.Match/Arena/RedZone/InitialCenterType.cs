namespace Game.Match.Arena;

/// <summary>How the first centre of the closing zone is chosen.</summary>
public enum InitialCenterType
{
    Random = 0,
    Specified = 1,
}
