using Engine.Rendering;
using Game.Platform.Device;

namespace Game.Platform.Preferences;

/// <summary>What the classifier knows about the device.</summary>
public sealed record DeviceSpecs(string Platform, string Tier, string Model, string GraphicCardName)
{
    public static DeviceSpecs GetCurrentDeviceSpecs()
    {
        var platform = OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "Mac" : "Linux";
        var settings = QualitySettingsData.Data;
        var tier = settings.DeviceTiers.GetValueOrDefault(DeviceInfo.Model, "");
        return new DeviceSpecs(platform, tier, DeviceInfo.Model, Runtime.Current.Find<IRenderDevice>()?.Name ?? "");
    }
}
