namespace Game.Account.Tutorials;

/// <summary>How far a player is in the tutorial with which the game begins.</summary>
public enum MetagameTutorialStepType : byte
{
    SelectCharacterName = 0,
    Onboarding = 1,
    MatchBot1 = 2,
    MatchBot2 = 3,
    NumSteps = 4,
    Complete = 255,
}
