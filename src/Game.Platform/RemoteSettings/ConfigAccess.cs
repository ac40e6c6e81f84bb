namespace Game.Platform.RemoteSettings;

/// <summary>The address of the configuration service, and the name it knows the game by.</summary>
public sealed partial class ConfigAccess
{
    /// <summary>Empty when there is no service; then nothing is downloaded.</summary>
    [Field] public string ProductionUrl { get; set; } = "";

    [Field] public string ProductionUserName { get; set; } = "";
    [Field] public string ProductionPassword { get; set; } = "";
}
