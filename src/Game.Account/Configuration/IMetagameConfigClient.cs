using Protos;

namespace Game.Account.Configuration;

/// <summary>Fetches the game configuration that the metagame server names by its hash.</summary>
public interface IMetagameConfigClient
{
    void GetMetagameConfig(string hash, Action<ConfigGameInfo>? success, Action<string>? failure);

    /// <summary>The hash of the configuration in use.</summary>
    string GetHash();
}
