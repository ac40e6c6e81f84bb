using Game.Account.Configuration;
using Game.Account.Routes;
using Game.Platform.Web;
using Protos;

namespace Thicket.Roles;

/// <summary>Takes the game configuration from the server of accounts inside this program.</summary>
internal sealed class AccountConfigClient(AccountHost accounts) : IMetagameConfigClient
{
    private string _hash = "";

    public async Task<ConfigGameInfo> GetMetagameConfig(string hash)
    {
        var text = await accounts.FindConfig(hash) ?? throw new RequestException(QuenzaCodes.NotFound, "no such configuration");
        _hash = hash;
        return await Task.Run(() => JsonParserUtils.NewParser().Parse<ConfigGameInfo>(text));
    }

    public string GetHash() => _hash;
}
