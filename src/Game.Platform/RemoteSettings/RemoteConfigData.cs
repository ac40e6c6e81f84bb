using Game.Platform.Modules;

namespace Game.Platform.RemoteSettings;

/// <summary>The source of the remote configuration.</summary>
public sealed partial class RemoteConfigData : ModuleData
{
    [Field] public ConfigAccess Access { get; set; } = new();
}
