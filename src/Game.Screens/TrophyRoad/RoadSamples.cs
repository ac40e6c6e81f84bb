using Game.Account;
using Game.Account.Seasons;
using Game.Metagame;
using Game.Screens.Characters;
using Protos;

namespace Game.Screens.TrophyRoad;

/// <summary>A player in the middle of his roads, with friends around him.</summary>
public static class RoadSamples
{
    public static void Furnish(PlayerAccount account)
    {
        CharacterSamples.Furnish(account);
        var player = account.Player.Data;
        (player.Trophies, player.SeasonMaxTrophies, player.MaxTrophies, player.League, player.TrophyRoadClaimed) = (347, 372, 372, 3, 300);
        account.Player.Touch();
        foreach (var animal in account.Inventory.Data.Characters)
            animal.TrophyRoadScore = animal.Trophies / 100 * 100;

        account.Inventory.Touch();
        SeasonRules.Join(account, Runtime.Current.Get<MetagameCacheCollection>().Clock.Now());
        account.Get<GetRelationshipsResponse>().Replace(new GetRelationshipsResponse
        {
            Friends =
            {
                new FriendProfile { Id = "bo", Name = "Bo", Score = 322, ActiveChar = "gorilla", CharScores = { ["cat"] = 170 } },
                new FriendProfile { Id = "lin", Name = "小林", Score = 405, ActiveChar = "panda", CharScores = { ["cat"] = 260 } },
                new FriendProfile { Id = "mia", Name = "Mia", Score = 96, ActiveChar = "frog", CharScores = { ["cat"] = 40 } },
            },
        });
    }
}
