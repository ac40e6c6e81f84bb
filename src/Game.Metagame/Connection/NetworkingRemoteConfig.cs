namespace Game.Metagame.Connection;

/// <summary>The remote settings of the connection.</summary>
public sealed class NetworkingRemoteConfig
{
    public const string Section = "NetworkingConfig";

    public bool ShouldSilenceMetagameDuringGameplay { get; set; }
}
