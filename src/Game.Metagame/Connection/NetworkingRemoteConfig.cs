namespace Game.Metagame.Connection;

/// <summary>How the makers tune the connection.</summary>
public sealed class NetworkingRemoteConfig
{
    public const string Section = "NetworkingConfig";

    public bool ShouldSilenceMetagameDuringGameplay { get; set; }
}
