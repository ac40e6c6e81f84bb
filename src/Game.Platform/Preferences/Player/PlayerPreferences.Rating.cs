namespace Game.Platform.Preferences;

/// <summary>When the player was asked what he thinks of the game.</summary>
public static partial class PlayerPreferences
{
    public static string LastTimeAskedForRating
    {
        get => GetString("LastTimeAskedForRating", "");
        set => SetString("LastTimeAskedForRating", value);
    }

    public static string RatingPopupCondition
    {
        get => GetString("RatingPopupCondition", "");
        set => SetString("RatingPopupCondition", value);
    }

    public static int RatingPopupWinsCount
    {
        get => GetInt("RatingPopupWinsCountPref", 0);
        set => SetInt("RatingPopupWinsCountPref", value);
    }

    public static int NumberWinLastSeenRating
    {
        get => GetInt("NumberWinLastSeenRatingPref", 0);
        set => SetInt("NumberWinLastSeenRatingPref", value);
    }
}
