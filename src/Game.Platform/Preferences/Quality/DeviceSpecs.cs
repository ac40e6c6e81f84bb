/*
 * Collects the texts that DefaultDeviceClassifier compares with its tables, where an empty text
 * matches no row.
 */
using Engine.Rendering;
using Game.Platform.Device;

namespace Game.Platform.Preferences;

/// <summary>The properties of the device that the classifier uses.</summary>
public sealed partial record DeviceSpecs(string Platform, string Tier, string Model, string GraphicCardName)
{
    [Dependency] private static partial IRenderDevice? RenderDevice { get; }

    public static DeviceSpecs GetCurrentDeviceSpecs()
    {
        var platform = OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "Mac" : "Linux";
        var settings = QualitySettingsData.Data;
        // The tier is looked up by model, so an unlisted model gets an empty one and can only be
        // classified by its model or graphics card.
        var tier = settings.DeviceTiers.GetValueOrDefault(DeviceInfo.Model, "");
        return new DeviceSpecs(platform, tier, DeviceInfo.Model, RenderDevice?.Name ?? "");
    }
}
