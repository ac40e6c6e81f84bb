namespace Game.Match.Animals;

/// <summary>How far a fly dive has come. <see cref="ForceFinishSpecial"/> and <see cref="PosSpecial"/> are only announced.</summary>
public enum FlyDiveState
{
    None = 0,

    /// <summary>Gathers itself.</summary>
    Charging = 1,
    Flying = 2,

    /// <summary>Comes down.</summary>
    StartFinishSpecial = 3,

    /// <summary>Somebody has brought it down.</summary>
    ForceFinishSpecial = 4,

    /// <summary>Has landed.</summary>
    FinishSpecial = 5,

    /// <summary>Goes on as before.</summary>
    PosSpecial = 6,

    /// <summary>Can no longer choose where it lands.</summary>
    StartLockMovement = 7,
}
