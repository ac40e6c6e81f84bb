/*
 * Picks the warning icon for the sense that sees a hidden character; None, Generic, Flamingo,
 * Hippo and undefined values share CHAMELEON_EYE, as would a newly added sense.
 */
namespace Game.Match.Visibility;

public static class VisibilitySpecialExtension
{
    /// <summary>The icon that warns of a special sense.</summary>
    public static WarningImageType ToWarningImage(this VisibilitySpecial special) => special switch
    {
        VisibilitySpecial.Eagle => WarningImageType.EAGLE_SPECIAL,
        VisibilitySpecial.Shark => WarningImageType.SHARK_DANGER,
        VisibilitySpecial.Giraffe => WarningImageType.GIRAFFE_SPECIAL,
        VisibilitySpecial.K => WarningImageType.TARGET_SPECIAL,
        _ => WarningImageType.CHAMELEON_EYE,
    };
}
