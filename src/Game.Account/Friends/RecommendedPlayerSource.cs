namespace Game.Account.Friends;

/// <summary>The kind of match in which the player met a suggested friend.</summary>
public enum RecommendedPlayerSource { Unknown, DuoMatch, TrioMatch, QuadMatch, BigTeamMatch, TeamDeathMatch }
