namespace Game.Platform.Preferences;

/// <summary>When whoever holds the device was asked what he thinks of the game. Nobody wants to hear that once for each account.</summary>
public static partial class PlayerPreferences
{
    [OfDevice("LastTimeAskedForRating")] public static partial string LastTimeAskedForRating { get; set; }
    [OfDevice("RatingPopupCondition")] public static partial string RatingPopupCondition { get; set; }
    [OfDevice("RatingPopupWinsCountPref")] public static partial int RatingPopupWinsCount { get; set; }
    [OfDevice("NumberWinLastSeenRatingPref")] public static partial int NumberWinLastSeenRating { get; set; }
}
