namespace Game.Account.Friends;

/// <summary>The match in which the player met someone whom he may want as a friend.</summary>
public enum RecommendedPlayerSource { Unknown, DuoMatch, TrioMatch, QuadMatch, BigTeamMatch, TeamDeathMatch }
