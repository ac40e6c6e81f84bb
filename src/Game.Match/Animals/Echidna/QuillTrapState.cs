namespace Game.Match.Animals;

/// <summary>States of a trap of quills.</summary>
public enum QuillTrapState
{
    /// <summary>Waiting for an enemy.</summary>
    Deployed = 0,

    /// <summary>Triggered by an enemy.</summary>
    Activated = 1,

    /// <summary>Expired without an enemy.</summary>
    TimedOut = 2,
}
