using Protos;

namespace Game.Account.Configuration;

/// <summary>Fetches the game configuration that the metagame server names by its hash.</summary>
public interface IMetagameConfigClient
{
    /// <summary>Brings the configuration of that hash, or fails with a <see cref="Routes.RequestException"/>.</summary>
    Task<ConfigGameInfo> GetMetagameConfig(string hash);

    /// <summary>The hash of the configuration in use; empty before the first.</summary>
    string GetHash();
}
