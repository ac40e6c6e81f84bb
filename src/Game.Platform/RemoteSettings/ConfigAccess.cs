namespace Game.Platform.RemoteSettings;

/// <summary>The address of the configuration service, and the game's name there.</summary>
public sealed partial class ConfigAccess
{
    /// <summary>The address of the service; empty if there is none, so that nothing is downloaded.</summary>
    [Field] public string ProductionUrl { get; set; } = "";

    [Field] public string ProductionUserName { get; set; } = "";
    [Field] public string ProductionPassword { get; set; } = "";
}
