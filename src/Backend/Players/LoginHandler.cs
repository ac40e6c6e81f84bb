/*
 * Turns a client's tokens into a visit to an account, and creates the account if there is none.
 * Authenticate then leads the features that implement IArrival through their steps: Begin for new
 * accounts only, then Refresh, and finally Complete and Await. The answer is put together after
 * all have refreshed, and Complete can still add to it.
 */
using Backend.Bans;
using Backend.Hosting;
using Game.Account;
using Game.Account.Connection;
using Game.Account.Players;
using Game.Account.Routes;
using Protos;

namespace Backend.Players;

/// <summary>Logs players in, and creates accounts for new ones.</summary>
internal sealed class LoginHandler(Entrance entrance) : ILogin, IConnectionHealth
{
    public async Task<TimestampUTCAnswer> HealthCheck() => new() { TimestampUtc = (ulong)entrance.Now };

    public async Task<AuthenticatePlayerAnswer> Authenticate(AuthenticatePlayerArgs args)
    {
        // A publisher's token takes precedence over the access token. If the result is empty, a
        // fresh token is created, and the answer returns it to the client.
        var token = args.ChinaUserToken.Length > 0 ? entrance.Recognise(args.ChinaLoginArgs?.Uid ?? "", args.ChinaUserToken, args.AccessToken) : args.AccessToken;
        if (token.Length == 0)
            token = LoginToken.Create();

        // A player with a valid token without an account gets a new account: this server may have lost the account, or never had it.
        var known = entrance.Admit(token);
        // Checked before anything in the account changes, so a refused login neither updates
        // LastLogin nor refreshes any feature.
        if (known != null && ModerationRules.IsBanned(known.Account, known.Now))
            throw new RequestException(QuenzaCodes.Banned, "The player is banned.", new AuthenticatePlayerAnswer { DataPlayer = new DataPlayer { Id = known.Player.Id, Ban = ModerationRules.DescribeBan(known.Account, known.Now) } });

        var isNew = known == null;
        // The token's form matters only when no account was found: an improper one is refused
        // here, so no account is created under it.
        var visit = known ?? (LoginToken.IsProper(token) ? entrance.Create(token) : throw new RequestException(QuenzaCodes.Unauthorized));
        var parts = Parts<IArrival>.Make(visit);
        if (isNew)
        {
            // Sets the id, name and country first, so that the features find them in place when
            // they begin.
            Begin(visit, args);
            foreach (var part in parts)
                part.Begin(args.SyncPlayer ?? new SyncPlayerArgs());
        }

        visit.Account.Get<PlayerRecord>().Data.LastLogin = visit.Now;
        visit.Account.Get<PlayerRecord>().Touch();
        foreach (var part in parts)
            part.Refresh();

        // Must follow the refreshing, because plain values and collections such as IsPayingUser
        // and AbTests are copied into the answer here.
        var answer = Tell(visit.Account);
        (answer.Code, answer.Token) = (isNew ? QuenzaCodes.Created : QuenzaCodes.Ok, token);
        foreach (var part in parts)
        {
            part.Complete(answer);
            part.Await();
        }

        return answer;
    }

    private static void Begin(Visit visit, AuthenticatePlayerArgs args)
    {
        var player = visit.Account.Player.Data;
        (player.Id, player.CreatedAt, player.IsNew) = (visit.Player.Id, (ulong)visit.Now, true);
        // A locale without a known continent is stored as XX.
        player.Locale = Countries.FindContinent(args.Locale) == null ? "XX" : args.Locale;
        // The name from the tutorial is kept only if it passes the name rules; a missing or
        // improper one is replaced by a random name.
        player.Name = args.SyncPlayer?.Name is { } name && NameRules.IsProper(name) ? name : NameRules.RandomName("Player", visit.Random.Next);
        visit.Account.Player.Touch();
    }

    private AuthenticatePlayerAnswer Tell(PlayerAccount account) => new()
    {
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
