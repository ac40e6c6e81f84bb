using System.Numerics;
using Engine.Ui;
using Game.Metagame;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.TrophyRoad;

/// <summary>A friend on the same road.</summary>
/// <param name="ClanId">The player's clan; empty for friends who are not in it.</param>
public sealed partial record RoadFriend([property: Bind] string Name, int Score, [property: Bind] float Place, [property: Bind] Sprite? Face, [property: Bind] string ClanId)
{
    private const float NearStep = 0.26f;
    private const float Depth = 130;

    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial RewardPictures Pictures { get; }

    [Bind] public ClanBadge? Badge => Caches.ClanCache.ClanBadge;

    /// <summary>Moves the friend down near a step, so as not to cover it.</summary>
    [Bind] public Vector2 Offset => new(0, Place % 1 is < NearStep or > 1 - NearStep ? -Depth : 0);

    /// <summary>Returns the friends who are between the start and the end of a road.</summary>
    public static IEnumerable<RoadFriend> On(Road road, Func<FriendProfile, int> readScore)
    {
        var clan = Caches.ClanCache;
        var mates = clan.HasClan ? clan.ClanMembers.Select(static member => member.Id).ToHashSet() : [];
        return from friend in Caches.FriendsCache.FriendsList
               let score = readScore(friend)
               where road.Steps.Count > 0 && score > road.Steps[0].Trophies && score <= road.Steps[^1].Trophies
               select new RoadFriend(friend.Name, score, road.PlaceOf(score), Pictures.FindFace(friend.ActiveChar), mates.Contains(friend.Id) ? clan.ClanId : "");
    }
}
