namespace Game.Platform.Preferences;

/// <summary>When the player was asked to rate the game. Stored per device, so that a person with several accounts is not asked repeatedly.</summary>
public static partial class PlayerPreferences
{
    [OfDevice("LastTimeAskedForRating")] public static partial string LastTimeAskedForRating { get; set; }
    [OfDevice("RatingPopupCondition")] public static partial string RatingPopupCondition { get; set; }
    [OfDevice("RatingPopupWinsCountPref")] public static partial int RatingPopupWinsCount { get; set; }
    [OfDevice("NumberWinLastSeenRatingPref")] public static partial int NumberWinLastSeenRating { get; set; }
}
