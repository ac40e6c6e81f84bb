namespace Game.Match.Status;

/// <summary>The kinds of statuses that stack.</summary>
public enum StackType : byte
{
    None = 0,
    Snowball = 1,
}
