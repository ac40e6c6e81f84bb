/*
 * Keeps test values per device, with access that differs by accessor: the mock values can only be
 * read here, the server, login and channel values can also be replaced, and the playtest mark can
 * only be written. Where the attribute has a second argument, that is the value while nothing is
 * stored.
 */
namespace Game.Platform.Preferences;

/// <summary>Overrides for developers and testers.</summary>
public static partial class PlayerPreferences
{
    [OfDevice("mockSelectedCharId", "cat")] public static partial string MockSelectedCharId { get; }
    [OfDevice("mockActiveSkinCharId", "cat")] public static partial string MockActiveSkinCharId { get; }
    [OfDevice("mockActiveSkinId")] public static partial int MockActiveSkinId { get; }
    [OfDevice("UseCustomGameServerIp")] public static partial int UseCustomGameServerIp { get; set; }
    [OfDevice("CustomGameServerIp")] public static partial string CustomGameServerIp { get; set; }
    [OfDevice("CustomLoginUsername")] public static partial string CustomLoginUsername { get; set; }
    [OfDevice("CustomSDKChannel", "TEST")] public static partial string CustomSDKChannel { get; set; }
    [OfDevice("CustomSubSDKChannel", "TEST")] public static partial string CustomSubSDKChannel { get; set; }
    [OfDevice("octopusUIAlt")] public static partial bool HasOtherOctopusControls { get; set; }
    /// <summary>
    /// Without a getter, the mark is write-only here, and other classes reach it through
    /// SetupPlaytest.
    /// </summary>
    [OfDevice("SetupPlaytest")] private static partial bool IsPlaytest { set; }

    public static void SetupPlaytest(bool active) => IsPlaytest = active;
}
