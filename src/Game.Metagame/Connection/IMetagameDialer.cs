namespace Game.Metagame.Connection;

/// <summary>Opens ways to metagame servers.</summary>
public interface IMetagameDialer
{
    /// <summary>Fails when nobody answers there, or somebody else does. Any thread may ask.</summary>
    Task<Stream> Dial(string host, int port, CancellationToken cancellation);
}
