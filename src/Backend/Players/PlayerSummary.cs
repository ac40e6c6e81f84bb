/*
 * Builds the messages that show a player to others, reading the account's data and changing none
 * of it. DescribeFriend takes the common values from Describe, so that both agree on them, and
 * adds the selected character, last login, features and trophies per character. Online status and
 * team come from objects shared through the transaction, not from the account.
 */
using Backend.Hosting;
using Backend.Storage;
using Backend.Teams;
using Game.Account;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Backend.Players;

/// <summary>Describes a player as others see him in rankings, lists and profiles.</summary>
internal static class PlayerSummary
{
    /// <summary>
    /// A subscription that ends exactly now has expired: ExpiresAt 100 with now 100 gives false, so
    /// both need the same unit. A clan with an empty id becomes null, which leaves the message
    /// field unset.
    /// </summary>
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

    /// <summary>Like the profile, with the player's present status, for friends.</summary>
    public static FriendProfile DescribeFriend(Transaction transaction, Participant player)
    {
        // The team may be null; the player then counts as a team of 1, with an empty mode because
        // Protobuf strings refuse null.
        var (account, team) = (player.Account, transaction.Shared<Lineups>().Find(player.Id));
        var summary = Describe(account, transaction.Now);
        return new FriendProfile
        {
            Id = summary.Id,
            Name = summary.Name,
            Score = summary.Score,
            MaxScore = summary.MaxScore,
            League = summary.League,
            IsSubscriber = summary.IsSubscriber,
            Clan = summary.Clan,
            ActiveChar = account.Inventory.Data.SelectedCharId,
            Source = "game",
            LastLogin = new Timestamp { Seconds = account.Get<PlayerRecord>().Data.LastLogin },
            OnlineStatus = transaction.Shared<Presence>().Find(player.Id),
            TeamSize = team?.Members.Count ?? 1,
            GameMode = team?.Mode.Key ?? "",
            CharScores = { GetCharScores(account) },
            UnlockedFeatures = { account.UnlockedFeatures.Data.Features },
        };
    }

    /// <summary>The trophies of the player's characters, by character.</summary>
    public static Dictionary<string, int> GetCharScores(PlayerAccount account) =>
        account.Inventory.Data.Characters.Where(static character => character.IsUnlocked).ToDictionary(static character => character.Id, static character => (int)character.Trophies);
}
