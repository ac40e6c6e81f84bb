namespace Game.Platform.RemoteSettings;

/// <summary>The address of the configuration service, and the game's name there.</summary>
public sealed partial class ConfigAccess
{
    /// <summary>If empty, there is no service, and nothing is downloaded.</summary>
    [Field] public string ProductionUrl { get; set; } = "";

    [Field] public string ProductionUserName { get; set; } = "";
    [Field] public string ProductionPassword { get; set; } = "";
}
