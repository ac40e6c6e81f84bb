using Game.Account;
using Protos;

namespace Backend.Players;

/// <summary>Describes a player as others see him in rankings, lists and profiles.</summary>
internal static class PlayerSummary
{
    public static Player Describe(PlayerAccount account, long now)
    {
        var player = account.Player.Data;
        return new Player
        {
            Id = player.Id,
            Name = player.Name,
            Locale = player.Locale,
            Score = (int)player.Trophies,
            MaxScore = (int)player.MaxTrophies,
            League = (int)player.League,
            IsSubscriber = (long)account.Subscription.Data.ExpiresAt > now,
            Clan = account.Clan.Data is { Id.Length: > 0 } clan ? clan : null,
            Roles = { player.Roles },
        };
    }
}
