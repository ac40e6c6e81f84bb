/*
 * Fills an account with fixed progress, so that a road opened on its own has reached, lost and
 * claimed parts, and friends to show.
 */
using Game.Account;
using Game.Account.Characters;
using Game.Account.Seasons;
using Game.Metagame;
using Game.Screens.Characters;
using Game.Screens.Clans;
using Protos;

namespace Game.Screens.TrophyRoad;

/// <summary>Accounts in the middle of their roads, with friends around them, for screens that are opened on their own.</summary>
public static class RoadSamples
{
    public static void Furnish(PlayerAccount account)
    {
        // Runs before the assignments below, so that their values win over any it sets for the
        // same fields.
        CharacterSamples.Furnish(account);
        var player = account.Player.Data;
        (player.Trophies, player.SeasonMaxTrophies, player.MaxTrophies, player.League, player.TrophyRoadClaimed) = (347, 372, 372, 3, 300);
        account.Player.Touch();
        // Each entry holds id, trophies and claimed trophies. The season's best is derived: the
        // cat has 214 now and 224 at best, with 200 claimed.
        foreach (var (id, trophies, claimed) in new[] { ("cat", 214u, 200u), ("gorilla", 62u, 50u), ("rhino", 41u, 20u), ("penguin", 22u, 0u), ("lion", 8u, 0u), ("frog", 0u, 0u) })
        {
            // The exclamation mark checks nothing at run time: an id without a character fails at
            // the assignment below.
            var animal = CharacterRules.Find(account, id)!;
            (animal.Trophies, animal.SeasonMaxTrophies, animal.MaxTrophies, animal.TrophyRoadScore) = (trophies, trophies + 10, trophies + 30, claimed);
        }

        account.Inventory.Touch();
        var caches = Runtime.Current.Get<MetagameCacheCollection>();
        SeasonRules.Join(account, caches.Clock.Now());
        caches.ClanCache.SetClan(ClanSamples.Id, ClanSamples.Describe());
        // Scores lie on both sides of the sample's own: 96 and 322 below the player's 347, 405
        // above; 40 and 170 below the cat's 214, 260 above.
        account.Get<GetRelationshipsResponse>().Replace(new GetRelationshipsResponse
        {
            Friends =
            {
                new FriendProfile { Id = "bo", Name = "Bo", Score = 322, ActiveChar = "gorilla", CharScores = { ["cat"] = 170 } },
                new FriendProfile { Id = "mate2", Name = "爱吃锦鲤", Score = 405, ActiveChar = "panda", CharScores = { ["cat"] = 260 } },
                new FriendProfile { Id = "mia", Name = "Mia", Score = 96, ActiveChar = "frog", CharScores = { ["cat"] = 40 } },
            },
        });
    }
}
