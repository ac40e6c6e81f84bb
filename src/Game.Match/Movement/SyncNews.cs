namespace Game.Match.Movement;

/// <summary>Counts the updates that a client has received, so that each character knows whether it was in the latest.</summary>
internal sealed class SyncNews
{
    public int Current { get; set; }
}
