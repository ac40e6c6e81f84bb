namespace Game.LiveOps.Popups;

/// <summary>The kinds of popups, as the service names them.</summary>
public static partial class PopupCategories
{
    public const string Announcements = "CATEGORY_ANNOUNCEMENTS";
    public const string PersonalOffer = "CATEGORY_PERSONAL_OFFER";
    public const string DecoyOffer = "CATEGORY_DECOY_OFFER";
    public const string RollingOffer = "CATEGORY_ROLLING_OFFER";

    [Dependency] private static partial FeatureFlags Flags { get; }
    [Dependency] private static partial AnalyticsEvents Events { get; }

    /// <summary>Creates a popup of the kind that the service names; null if the kind is unknown or disabled.</summary>
    public static IPopupData? CreatePopupDataObject(PopupJsonData popup)
    {
        switch (popup.Category)
        {
            case null or "" or Announcements:
                return new SimplePopupData(popup);
            case PersonalOffer:
                return new PersonalOfferPopupData(popup);
            case DecoyOffer when Flags.DecoyEnableFlag:
                return new DecoyOfferPopupData(popup);
            case RollingOffer when Flags.RollingOffersEnableFlag:
                return new RollingOffersPopupData(popup);
            default:
                Events.SendEvent("popuptool:unknown-popup-type-failed", ("popup_id", popup.Id), ("popup_category", popup.Category));
                return null;
        }
    }
}
