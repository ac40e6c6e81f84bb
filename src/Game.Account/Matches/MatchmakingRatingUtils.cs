namespace Game.Account.Matches;

/// <summary>Computes the change of a player's matchmaking rating (MMR) after a match.</summary>
public static class MatchmakingRatingUtils
{
    private const int MaxTrophies = 60;
    private const int EvenTrophies = 30;
    private const int MinTrophies = 0;
    private const float Slope = 0.082f;

    /// <param name="winnersMMR">The ratings of the other teams that are still in the match, one for each team.</param>
    /// <param name="losersMMR">The ratings of the other teams that have lost players, one for each team, latest first.</param>
    public static int GetDeltaMMR(int playerMMR, IReadOnlyList<int> winnersMMR, IReadOnlyList<int> losersMMR)
    {
        var opponents = winnersMMR.Count + losersMMR.Count;
        if (opponents == 0)
            return 0;

        var placement = winnersMMR.Count + 1;
        var sum = 0;
        for (var i = 0; i < winnersMMR.Count; i++)
            sum += GetDeltaMMR(playerMMR, winnersMMR[i], placement, placement - 1);

        for (var i = 0; i < losersMMR.Count; i++)
            sum += GetDeltaMMR(playerMMR, losersMMR[i], placement, placement + 1);

        return (int)MathF.Round(sum / (float)opponents);
    }

    /// <summary>The change against one opponent.</summary>
    public static int GetDeltaMMR(int playerMMR, int otherMMR, int playerPlacement, int otherPlacement)
    {
        var sign = playerPlacement <= otherPlacement ? 1 : -1;
        var change = (int)MathF.Round(Slope * (sign * (otherMMR - playerMMR)));
        return sign * Math.Clamp(EvenTrophies + change, MinTrophies, MaxTrophies);
    }
}
