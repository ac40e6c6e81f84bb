namespace Game.Match.Animals;

/// <summary>What a bed of quills is doing.</summary>
public enum QuillTrapState
{
    /// <summary>It lies in wait.</summary>
    Deployed = 0,

    /// <summary>Somebody has stepped into it.</summary>
    Activated = 1,

    /// <summary>Nobody came, and it withers.</summary>
    TimedOut = 2,
}
