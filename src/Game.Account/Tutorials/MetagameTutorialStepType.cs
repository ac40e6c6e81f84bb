namespace Game.Account.Tutorials;

/// <summary>The steps of the tutorial at the start of the game.</summary>
public enum MetagameTutorialStepType : byte
{
    SelectCharacterName = 0,
    Onboarding = 1,
    MatchBot1 = 2,
    MatchBot2 = 3,
    NumSteps = 4,
    Complete = 255,
}
