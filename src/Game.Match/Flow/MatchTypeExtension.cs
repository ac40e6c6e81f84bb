/*
 * Classifies match types by explicit lists, not by number or name. A type added to MatchType
 * answers false here until it is listed, except in ShowsResults, which is true for whatever is not
 * listed as local.
 */
namespace Game.Match.Flow;

public static class MatchTypeExtension
{
    /// <summary>Whether the match server runs inside the player's program.</summary>
    public static bool IsLocalMatch(this MatchType type) => type
        is MatchType.TutorialOnboarding or MatchType.LocalSolo or MatchType.LocalTeam or MatchType.LocalTryChar
        or MatchType.TutorialMatch or MatchType.LocalTutorialOnboarding or MatchType.LocalTeamDeathMatch;

    public static bool IsTeamMatch(this MatchType type) =>
        type is MatchType.MultiplayerTeam or MatchType.LocalTeam or MatchType.TeamDeathMatch or MatchType.LocalTeamDeathMatch;

    public static bool IsOnboardingMatch(this MatchType type) => type is MatchType.TutorialOnboarding or MatchType.LocalTutorialOnboarding;

    /// <summary>
    /// TutorialMatch counts here but not as onboarding, and of these three types only it shows
    /// results.
    /// </summary>
    public static bool IsTutorialMatch(this MatchType type) => type.IsOnboardingMatch() || type == MatchType.TutorialMatch;

    /// <summary>Whether the match's results are stored and shown after it.</summary>
    public static bool ShowsResults(this MatchType type) => !type.IsLocalMatch() || type == MatchType.TutorialMatch;
}
