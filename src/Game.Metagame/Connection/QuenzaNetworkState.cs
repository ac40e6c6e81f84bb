namespace Game.Metagame.Connection;

/// <summary>The state of a connection.</summary>
public enum QuenzaClientState
{
    Inited,
    Connecting,
    Connected,
    Disconnecting,
}

/// <summary>A change of a connection.</summary>
public enum QuenzaNetworkState
{
    FailToConnect,
    Connected,
    Disconnected,
    Kicked,
}

/// <summary>The reason why a connection failed.</summary>
public sealed record NetworkError(string Error, string Description)
{
    public static NetworkError Of(Exception exception) => new(exception.GetType().Name, exception.Message);
}
