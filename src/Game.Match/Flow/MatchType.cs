namespace Game.Match.Flow;

/// <summary>The place and the purpose of a match.</summary>
public enum MatchType : byte
{
    None = 0,
    TutorialOnboarding = 1,
    Server = 2,
    MultiplayerSolo = 3,
    MultiplayerTeam = 4,
    LocalSolo = 5,
    LocalTeam = 6,
    LocalTryChar = 7,
    TutorialMatch = 8,
    LocalTutorialOnboarding = 9,
    TeamDeathMatch = 10,
    LocalTeamDeathMatch = 11,
    LocalVolcanoParkMatch = 12,
}
