using System.Collections.Specialized;
using Engine.Rendering;
using Game.Account.Connection;
using Game.Metagame.AbTests;
using Game.Metagame.Tutorials;
using Game.Platform.Device;
using Game.Platform.Publisher;
using Game.Platform.RemoteSettings;
using Game.Platform.Reporting;
using Protos;
using Player = Game.Metagame.Players.Player;

namespace Game.Metagame.Connection;

/// <summary>Logs in the player of this device. If the player has begun without a server, the server takes over the progress.</summary>
public sealed partial class MetagameLoginClient
{
    [Dependency] private partial IMetagameClient Client { get; }
    [Dependency] private partial LocalABTestManager Tests { get; }
    [Dependency] private partial CorvixClient Publisher { get; }
    [Dependency] private partial IRenderDevice? Graphics { get; }
    [Dependency] private static partial GameAnalytics Analytics { get; }

    /// <summary>Logs in. Throws a <see cref="Game.Account.Routes.RequestException"/>
    /// on failure; for a ban, its answer contains the details.</summary>
    public async Task<AuthenticatePlayerAnswer> AuthenticatePlayer(Player player)
    {
        var isNew = player.AccessToken == Player.NotLinked;
        var args = Describe(player);
        if (isNew)
            (args.AccessToken, args.SyncPlayer, args.LocalAbTests) = ("", Describe(LocalTutorialPlayer.FetchPlayer(player)), Tests.Describe());

        var answer = await ILogin.Over(Client).Authenticate(args);
        if (isNew && answer.Token.Length > 0)
            Analytics.Send(new TakenOver(answer.DataPlayer.Id));

        return answer;
    }

    /// <summary>Finds the account of a publisher's user, and makes it the account of this device.</summary>
    /// <param name="token">The token from the publisher's login.</param>
    /// <param name="channel">The shop or page from which the client was installed.</param>
    public async Task ChinaLogin(Player player, string userId, string token, string channel) =>
        player.Admit(userId, await IPublisherLogin.Over(Client).ChinaLogin(new ChinaLoginArgs { Uid = userId, Token = token, Channel = channel }));

    /// <summary>Converts the remote settings' data about this client to the format of the server.</summary>
    public static SyncRemoteConfigArgs Transform(NameValueCollection query) => new()
    {
        BundleID = query["bundle_id"] ?? "",
        GameV = query["game_v"] ?? "",
        LibV = query["lib_v"] ?? "",
        BuildN = query["build_n"] is { Length: > 0 } build ? build : "1",
        Platform = query["platform"] ?? "",
        Fiu = query["fiu"] ?? "",
        ActivationDate = query["activation_date"] ?? "",
        DeviceType = query["device_type"] ?? "",
        OsV = query["os_v"] ?? "",
        Language = query["language"] ?? "",
        Region = query["region"] ?? "",
    };

    private AuthenticatePlayerArgs Describe(Player player) => new()
    {
        AccessToken = player.AccessToken,
        ChinaUserToken = player.ChinaUserToken,
        ChinaLoginArgs = new ChinaLoginArgs { Uid = player.UserId, Token = Publisher.Token, Channel = Publisher.SdkChannel },
        Locale = Region.Id is { Length: > 0 } region ? region : "XX",
        RemoteConfigArgs = Transform(RemoteConfig.GetQueryParameters()),
        DeviceSettings = new DeviceSettings
        {
            DeviceModel = DeviceInfo.Model,
            OS = DeviceInfo.SystemVersion,
            GraphicsDeviceName = Graphics?.Name ?? "",
            GraphicsDeviceType = Graphics == null ? "" : IRenderDevice.Api,
            GraphicsDeviceVendor = Graphics?.Vendor ?? "",
            GraphicsDeviceVersion = Graphics?.Version ?? "",
        },
    };

    private static SyncPlayerArgs Describe(LocalTutorialPlayer.SyncPlayer player) => new()
    {
        Id = player.Id,
        Name = player.Name,
        Locale = player.Locale,
        Trophies = (uint)player.Trophies,
        Gold = (uint)player.Gold,
        Gems = player.Gems,
        SelectedCharId = player.SelectedCharId,
        Kills = (uint)player.Kills,
        Wins = (uint)player.Wins,
    };

    /// <summary>Reports that a server has taken over a player who had begun without one.</summary>
    [AnalyticsEvent("PlayerReceivePublicId", HasCapitalKeys = true)]
    private sealed record TakenOver(string VrelPlayerId);
}
