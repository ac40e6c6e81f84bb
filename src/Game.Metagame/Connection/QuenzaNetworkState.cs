namespace Game.Metagame.Connection;

/// <summary>What a connection is doing.</summary>
public enum QuenzaClientState
{
    Inited,
    Connecting,
    Connected,
    Disconnecting,
}

/// <summary>What has happened to a connection.</summary>
public enum QuenzaNetworkState
{
    FailToConnect,
    Connected,
    Disconnected,
    Kicked,
}

/// <summary>Why a connection failed.</summary>
public sealed record NetworkError(string Error, string Description)
{
    public static NetworkError Of(Exception exception) => new(exception.GetType().Name, exception.Message);
}
