namespace Game.Match.Status;

/// <summary>The kinds of statuses that add up.</summary>
public enum StackType : byte
{
    None = 0,
    Snowball = 1,
}
