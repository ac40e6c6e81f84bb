namespace Game.Account.Leagues;

/// <summary>Limits the trophies that a character can lose after its best time.</summary>
/// <param name="Delta">A character can fall this far below its highest number of trophies.</param>
/// <param name="MinLimit">A character whose highest number was at least <paramref
/// name="Delta"/> above this limit never falls below the limit.</param>
/// <param name="Score">The character's trophies before the match.</param>
/// <param name="MaxScore">The character's highest number of trophies ever.</param>
/// <param name="TrophiesDelta">The change by the match, before this limit.</param>
public sealed record TrophyDropLimitModel(bool Enabled, int Delta, int MinLimit, int Score, int MaxScore, int TrophiesDelta)
{
    /// <summary>The lowest number of trophies to which the character can fall.</summary>
    public int MinTrophies => MaxScore < Delta + MinLimit ? Math.Max(MaxScore - Delta, 0) : MinLimit;

    /// <summary>The change after applying the limit.</summary>
    public int GetTrophyDelta() =>
        TrophiesDelta >= 0 || MaxScore == 0 || !Enabled ? TrophiesDelta
        : Score <= MinTrophies ? 0
        : Math.Max(TrophiesDelta, MinTrophies - Score);
}
