using Game.Account.Configuration;
using Game.Account.Routes;
using Protos;

namespace Game.Metagame.Connection;

/// <summary>Downloads the game configuration, unless the stored one is still current.</summary>
/// <param name="configUrl">The service's address, to which the hash is appended.</param>
public sealed class MetagameConfigClient(string configUrl) : IMetagameConfigClient
{
    private const string UnreadableCode = "204";
    private const int TimeoutSeconds = 60;

    private readonly MetagameConfigFiles _files = new();
    private readonly Dictionary<string, Task<ConfigGameInfo>> _underWay = [];
    private string _currentHash = "";

    public string GetHash() => _currentHash;

    /// <remarks>Parallel calls for the same hash share one download.</remarks>
    public async Task<ConfigGameInfo> GetMetagameConfig(string hash)
    {
        if (!_underWay.TryGetValue(hash, out var loading))
            _underWay[hash] = loading = Load(hash);

        try
        {
            return await loading;
        }
        finally
        {
            if (_underWay.GetValueOrDefault(hash) == loading)
                _underWay.Remove(hash);
        }
    }

    private async Task<ConfigGameInfo> Load(string hash)
    {
        _currentHash = _files.Hash;
        if (_currentHash == hash && await Task.Run(_files.Read) is { } kept)
            return kept;

        var address = configUrl + hash;
        var request = await WebRequest.Get(address, TimeoutSeconds).Send();
        if (request.Result != WebResult.Success)
        {
            Log.Error($"Failed to get config [{request.Status}]. Verify if it is on S3. [{address}]");
            throw new RequestException($"{request.Status}", request.Error ?? "");
        }

        // The download may come from another server, so it is verified against the hash, which comes from the metagame server.
        var config = await Task.Run(() => ConfigText.HashOf(request.Text) == hash ? _files.Keep(hash, request.Text) : null) ?? throw new RequestException(UnreadableCode, "The configuration cannot be read.");
        _currentHash = hash;
        return config;
    }
}
