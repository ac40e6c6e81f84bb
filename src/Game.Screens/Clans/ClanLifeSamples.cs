/*
 * Fills the caches and the sample server with made-up clan data, so that screens can be shown
 * without a real account. Join puts the player into a clan with chest helps and packages in
 * different stages, and answers the routes that act on them. Look instead prepares a player with
 * some trophies and gold, and answers the two routes that list clans. Both reach the shared
 * services through Runtime.Current, so these must be registered before either is called.
 */
using Game.Account;
using Game.Account.Clans;
using Game.Account.Routes;
using Game.Metagame;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Clans;

/// <summary>A player in a busy clan, for sample views of screens.</summary>
internal static class ClanLifeSamples
{
    private const int Hour = 3600;

    /// <summary>
    /// Required is set against the 340 trophies from Look: 100 and 300 lie below it, 600 above. The
    /// rows also cover an empty clan and one that is not open.
    /// </summary>
    private static readonly (string Name, int Members, int Required, bool IsOpen)[] Clans =
        [("月夜狐", 27, 0, true), ("Otter Bay", 14, 100, true), ("雪山猛虎", 30, 0, true), ("森林守护者", 21, 300, true), ("Storm Paws", 9, 0, false), ("疾风猎豹", 6, 600, true), ("萤火虫谷", 0, 0, true)];

    public static void Join(PlayerAccount account)
    {
        ClanSamples.Found(account);
        account.Wallet.SetClanTickets(5);
        var caches = Runtime.Current.Get<MetagameCacheCollection>();
        // ClanDoor.IsOpen reads the Clans flag, so the door depends on it being set here.
        caches.FeatureToggleCache.UpdateCache(new DataFeatureStatus { Clans = true, ClanChat = true, ClanChestHelp = true, ClanPurchases = true });
        caches.ClanCache.SetClan(ClanSamples.Id, ClanSamples.Describe());
        // Read once, so that the expiry times below count from the same moment and keep their
        // distance from each other.
        var now = caches.Clock.Now();
        // Each request shows another case: some help received, none yet, already helped by the
        // player, and one under the id "ann". The times left run from 7 hours down to 1800
        // seconds.
        caches.ClanCache.Helps.Set(
        [
            new ChestHelpRequest { Id = "1", PlayerId = "mate0", ChestType = "chest_3", HelpsReceived = 2, ExpiresAt = (ulong)now + 7 * Hour },
            new ChestHelpRequest { Id = "2", PlayerId = "mate3", ChestType = "chest_2", ExpiresAt = (ulong)now + 2 * Hour },
            new ChestHelpRequest { Id = "3", PlayerId = "mate6", ChestType = "chest_1", HelpsReceived = 1, Helped = true, ExpiresAt = (ulong)now + Hour / 2 },
            new ChestHelpRequest { Id = "4", PlayerId = "ann", ChestType = "chest_2", HelpsReceived = 3, ExpiresAt = (ulong)now + Hour },
        ]);
        // Covers a package from a member, one from Nobody with 1200 seconds left, one already
        // claimed, and "own", whose two claims are listed in RecentClaims.
        caches.ClanCache.Packages.Set(new GetClanPurchasesAnswer
        {
            ClanPurchases =
            {
                new ClanPurchase { Id = "gift", PurchaserId = "mate1", Type = "thicket.gems_large", Remaining = 4, ExpiresAt = now + 20 * Hour },
                new ClanPurchase { Id = "small", PurchaserId = IClanPackages.Nobody, Type = "thicket.gems_small", Remaining = 1, ExpiresAt = now + Hour / 3 },
                new ClanPurchase { Id = "past", PurchaserId = "mate4", Type = "thicket.gems_medium", Remaining = 2, Claimed = true, ExpiresAt = now + 5 * Hour },
                new ClanPurchase { Id = "own", PurchaserId = "ann", Type = "thicket.gems_medium", Remaining = 3, ExpiresAt = now + 9 * Hour },
            },
            RecentClaims = { new ClanPurchaseClaim { Id = "own", Type = "thicket.gems_medium" }, new ClanPurchaseClaim { Id = "own", Type = "thicket.gems_medium" } },
        });
        // These routes answer Ok to any request and change nothing themselves. The cast gives the
        // collection expression the type that foreach needs.
        foreach (var route in (string[])["chestHelperHandler.sendHelp", "chestHelperHandler.sendHelpToAll", "clanHandler.claimClanPurchase"])
            Runtime.Current.Get<SampleServer>().Answer($"metagame.{route}", static _ => new DefaultAnswer { Code = QuenzaCodes.Ok });
    }

    /// <summary>A player without a clan who searches for one.</summary>
    public static void Look(PlayerAccount account)
    {
        account.Player.Data.Trophies = 340;
        account.Player.Data.League = 3;
        account.Player.Touch();
        account.Wallet.EarnGold(1250);
        // Inside the initializer, the Clans being filled is the list of the answer, while
        // Clans.Select reads the static table above. Ids are the row numbers "0" to "6", and the
        // score grows with the members: 27 give 11124, 0 give 0.
        var clans = new SearchClansAnswer
        {
            Clans =
            {
                Clans.Select(static (clan, index) => new ClanSearchResult
                {
                    Id = $"{index}",
                    Name = clan.Name,
                    Language = "zh-CN",
                    AutoApprove = clan.IsOpen,
                    AllowApplication = true,
                    RequiredScore = clan.Required,
                    MemberCount = clan.Members,
                    Score = clan.Members * 412,
                    Badge = new ClanBadge { LeftColor = index, RightColor = index + 3, Icon = index },
                }),
            },
        };
        // The loop adds to the list it reads, so it walks a snapshot made by ToArray. Each copy
        // keeps the name and numbers but gets its own id, such as "en0", which makes 14 results in
        // two languages.
        foreach (var english in clans.Clans.ToArray())
            clans.Clans.Add(new ClanSearchResult(english) { Id = $"en{english.Id}", Language = "en" });

        var server = Runtime.Current.Get<SampleServer>();
        // Both routes return this same answer whatever the request asks for, so a search text or
        // language filter does not narrow the results here.
        server.Answer("metagame.clanHandler.recommendClans", _ => clans);
        server.Answer("metagame.clanHandler.searchClans", _ => clans);
    }
}
