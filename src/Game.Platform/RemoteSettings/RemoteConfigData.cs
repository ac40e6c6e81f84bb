using Game.Platform.Modules;

namespace Game.Platform.RemoteSettings;

/// <summary>Where the remote configuration comes from.</summary>
public sealed partial class RemoteConfigData : ModuleData
{
    [Field] public ConfigAccess Access { get; set; } = new();
}
