using Protos;

namespace Game.Account.Configuration;

/// <summary>Downloads the game configuration that the metagame server requires.</summary>
public interface IMetagameConfigClient
{
    /// <summary>Returns the configuration with this hash, or throws a <see cref="Routes.RequestException"/>.</summary>
    Task<ConfigGameInfo> GetMetagameConfig(string hash);

    /// <summary>The hash of the current configuration; empty if none has been loaded.</summary>
    string GetHash();
}
