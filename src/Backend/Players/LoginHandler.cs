using Backend.Hosting;
using Game.Account.Connection;
using Game.Account.Players;
using Game.Account.Routes;
using Protos;

namespace Backend.Players;

/// <summary>Lets players in, and makes accounts for those who have none.</summary>
internal sealed class LoginHandler(Entrance entrance) : ILogin, IConnectionHealth
{
    public async Task<TimestampUTCAnswer> HealthCheck() => new() { TimestampUtc = (ulong)entrance.Now };

    public async Task<AuthenticatePlayerAnswer> Authenticate(AuthenticatePlayerArgs args)
    {
        var (token, isNew) = (args.AccessToken, args.AccessToken.Length == 0);
        if (isNew)
            token = entrance.Create();
        else if (!entrance.Admit(token))
            throw new RequestException(QuenzaCodes.Unauthorized);

        var parts = Parts<IArrival, Visit>.Make(entrance);
        if (isNew)
        {
            Begin(args);
            foreach (var part in parts)
                part.Begin();
        }

        foreach (var part in parts)
            part.Refresh();

        var answer = Tell(token);
        answer.Code = isNew ? QuenzaCodes.Created : QuenzaCodes.Ok;
        foreach (var part in parts)
            part.Complete(answer);

        return answer;
    }

    private void Begin(AuthenticatePlayerArgs args)
    {
        var player = entrance.Account.Player.Data;
        (player.Id, player.Locale, player.CreatedAt, player.IsNew) = (entrance.Player.Id, args.Locale, (ulong)entrance.Now, true);
        player.Name = args.SyncPlayer?.Name is { } name && NameRules.IsProper(name) ? name : "Guest";
        entrance.Account.Player.Touch();
    }

    private AuthenticatePlayerAnswer Tell(string token)
    {
        var account = entrance.Account;
        return new AuthenticatePlayerAnswer
        {
            Token = token,
            TimestampUtc = (ulong)entrance.Now,
            ConfigHash = entrance.ConfigHash,
            DataPlayer = account.Player.Data,
            DataInventory = account.Inventory.Data,
            DataPlayerChests = account.Chests.Data,
            DataMissions = account.Missions.Data,
            DataItems = account.Items.Data,
            DataLoadouts = account.Loadouts.Data,
            DataClan = account.Clan.Data,
            PiggyBank = account.PiggyBank.Data,
            Subscription = account.Subscription.Data,
            DataSeason = account.Season.Data,
            DataEvents = account.Events.Data,
            DataStickers = account.Stickers.Data,
            DataBattlePassRoad = account.BattlePassRoad.Data,
            AbTests = { account.AbTests.Data.Groups },
            UnlockedFeatures = { account.UnlockedFeatures.Data.Features },
            IsPayingUser = account.Player.Data.IsPayingUser,
        };
    }
}
