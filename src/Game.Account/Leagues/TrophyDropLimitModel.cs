namespace Game.Account.Leagues;

/// <summary>Keeps a character that has once been good from losing more than a part of its trophies.</summary>
/// <param name="Delta">How far below its best a character can fall.</param>
/// <param name="MinLimit">Who was far enough above this number never falls below it.</param>
/// <param name="Score">The character's trophies before the match.</param>
/// <param name="MaxScore">The most that it ever had.</param>
/// <param name="TrophiesDelta">What the match would change.</param>
public sealed record TrophyDropLimitModel(bool Enabled, int Delta, int MinLimit, int Score, int MaxScore, int TrophiesDelta)
{
    /// <summary>The trophies that the character keeps.</summary>
    public int MinTrophies => MaxScore < Delta + MinLimit ? Math.Max(MaxScore - Delta, 0) : MinLimit;

    /// <summary>What the match does change.</summary>
    public int GetTrophyDelta() =>
        TrophiesDelta >= 0 || MaxScore == 0 || !Enabled ? TrophiesDelta
        : Score <= MinTrophies ? 0
        : Math.Max(TrophiesDelta, MinTrophies - Score);
}
