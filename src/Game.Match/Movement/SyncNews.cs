namespace Game.Match.Movement;

/// <summary>Counts the updates that a client has received, so that each character can tell whether the latest one contained it.</summary>
internal sealed class SyncNews
{
    public int Current { get; set; }
}
