/*
 * Serves configurations by hash straight from the account host and remembers which was loaded
 * last.
 */
using Game.Account.Configuration;
using Game.Account.Routes;
using Game.Platform.Web;
using Protos;
using Thicket.Serve;

namespace Thicket.Play;

/// <summary>Loads the game configuration from the account server inside this program.</summary>
internal sealed class AccountConfigClient(AccountHost accounts) : IMetagameConfigClient
{
    private string _hash = "";

    public async Task<ConfigGameInfo> GetMetagameConfig(string hash)
    {
        var config = await accounts.CopyConfig(hash) ?? throw new RequestException(QuenzaCodes.NotFound, "no such configuration");
        // Reached only when a configuration was found, so a failed request keeps the earlier hash.
        _hash = hash;
        return config;
    }

    public string GetHash() => _hash;
}
