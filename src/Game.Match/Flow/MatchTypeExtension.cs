namespace Game.Match.Flow;

public static class MatchTypeExtension
{
    /// <summary>The match server runs inside the player's program.</summary>
    public static bool IsLocalMatch(this MatchType type) => type
        is MatchType.TutorialOnboarding or MatchType.LocalSolo or MatchType.LocalTeam or MatchType.LocalTryChar
        or MatchType.TutorialMatch or MatchType.LocalTutorialOnboarding or MatchType.LocalTeamDeathMatch;

    public static bool IsTeamMatch(this MatchType type) =>
        type is MatchType.MultiplayerTeam or MatchType.LocalTeam or MatchType.TeamDeathMatch or MatchType.LocalTeamDeathMatch;

    public static bool IsOnboardingMatch(this MatchType type) => type is MatchType.TutorialOnboarding or MatchType.LocalTutorialOnboarding;

    /// <summary>Everybody plays for himself.</summary>
    public static bool IsSoloMatch(this MatchType type) => !type.IsTeamMatch();

    /// <summary>Others look for the same match.</summary>
    public static bool IsMultiplayerMatch(this MatchType type) => type is MatchType.MultiplayerSolo or MatchType.MultiplayerTeam or MatchType.TeamDeathMatch;

    /// <summary>Nobody minds when the player leaves.</summary>
    public static bool CloseableMatch(this MatchType type) =>
        type.IsLocalMatch() && type is not (MatchType.TutorialOnboarding or MatchType.TutorialMatch);

    /// <summary>What the match has brought is shown after it.</summary>
    public static bool ShouldShowResultsView(this MatchType type) => !type.IsLocalMatch() || type == MatchType.TutorialMatch;

    public static bool IsTutorialMatch(this MatchType type) => type.IsOnboardingMatch() || type == MatchType.TutorialMatch;

    /// <summary>What the match brings is kept, and shown after it.</summary>
    public static bool ShowsResults(this MatchType type) => type
        is MatchType.None or MatchType.Server or MatchType.MultiplayerSolo or MatchType.MultiplayerTeam
        or MatchType.TutorialMatch or MatchType.TeamDeathMatch or MatchType.LocalVolcanoParkMatch;
}
