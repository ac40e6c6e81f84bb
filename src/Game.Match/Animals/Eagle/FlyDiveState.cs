namespace Game.Match.Animals;

/// <summary>Steps of the eagle's flight. <see cref="ForceFinishSpecial"/> and <see cref="PosSpecial"/> are only reported to observers.</summary>
public enum FlyDiveState
{
    None = 0,

    /// <summary>Preparing for the start.</summary>
    Charging = 1,
    Flying = 2,

    /// <summary>Diving to the ground.</summary>
    StartFinishSpecial = 3,

    /// <summary>Interrupted by an enemy.</summary>
    ForceFinishSpecial = 4,

    /// <summary>Landed.</summary>
    FinishSpecial = 5,

    /// <summary>Able to act again.</summary>
    PosSpecial = 6,

    /// <summary>No longer able to choose the landing place.</summary>
    StartLockMovement = 7,
}
