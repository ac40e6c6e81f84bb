namespace Game.Account.Cheats;

/// <summary>The changes that testers can make to their saga map. Those of missions begin with the chosen level.</summary>
public enum SagaMapCheat
{
    Expire,
    ClearMap,
    ClearLevel,
    UnlockLevels,
    IncreaseMission,
    FinishMission,
    FinishLevel,
    FinishMap,
}
