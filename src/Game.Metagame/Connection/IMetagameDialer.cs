namespace Game.Metagame.Connection;

/// <summary>Opens connections to metagame servers.</summary>
public interface IMetagameDialer
{
    /// <summary>Opens a connection. Throws if no server answers, or not the trusted one. Thread-safe.</summary>
    Task<Stream> Dial(string host, int port, CancellationToken cancellation);
}
