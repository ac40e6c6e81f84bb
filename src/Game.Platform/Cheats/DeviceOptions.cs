using System.ComponentModel;
using Engine.Rendering;
using Game.Platform.Device;
using Game.Platform.Preferences;

namespace Game.Platform.Cheats;

/// <summary>Shows the game's information about the device.</summary>
[DebugPage(DebugPages.Cheats)]
public sealed partial class DeviceOptions
{
    private const string Info = "Info";

    [Dependency] private partial Screen Screen { get; }

    /// <summary>Always false, because a window of a desktop system has no notch.</summary>
    [Category(Info)] public bool HasNotch => false;

    [Category(Info)] public string ScreenInfo => $"Screen {Screen.Width}/{Screen.Height} | ScreenSafe {Screen.Width}/{Screen.Height}";
    [Category(Info)] public string Localization => $"Locale: {Region.Locale}, Region: {Region.Id}";
    [Category(Info)] public string SystemLanguage => LocalizationPreferences.GetSystemLanguage();
}
