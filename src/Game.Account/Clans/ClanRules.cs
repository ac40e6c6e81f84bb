using System.Buffers;
using Game.Account.Missions;
using Game.Account.Players;
using Game.Account.Routes;
using Game.Account.TrophyRoad;
using Protos;

namespace Game.Account.Clans;

/// <summary>The rules for founding, joining and leaving clans, and their effect on the player's account.</summary>
public static class ClanRules
{
    public const int LongestDescription = 200;

    /// <summary>The text of a refusal by which clients detect that a clan is full.</summary>
    public const string NoRoom = "The clan is full.";

    private const int ShortestName = 2;
    private const int LongestName = 12;
    private const int LongestLanguage = 10;

    /// <summary>The limit for the numbers of colours and emblems, higher than any version of the game needs.</summary>
    private const int MostBadges = 100;

    private static readonly SearchValues<char> Forbidden = SearchValues.Create("'!?,.\"@&$)(;:/[]{}#%^*=_|~`");

    public static bool HasClan(PlayerAccount account) => account.Clan.Data.Id.Length > 0;

    public static bool IsProperName(string name) =>
        name.Trim().Length is >= ShortestName and <= LongestName && !name.AsSpan().ContainsAny(Forbidden) && !name.Any(char.IsControl) && name.EnumerateRunes().Any(NameRules.IsVisible);

    /// <summary>True if the name or description contains forbidden words.</summary>
    public static bool IsAbusive(string name, string description) => ForbiddenWords.AreInName(name) || ForbiddenWords.AreInText(description);

    /// <summary>True if a clan's description and settings are valid.</summary>
    public static bool IsProper(PlayerAccount account, ClanCreationArgs clan) =>
        clan.Description.Length <= LongestDescription
        && !IsAbusive(clan.Name, clan.Description)
        && clan.Language.Length <= LongestLanguage
        && (clan.RequiredScore == 0 || account.Config.ClanConfig.MinimumTrophiesOptions.Contains(clan.RequiredScore))
        && (clan.Badge is not { } badge || (IsInRange(badge.LeftColor) && IsInRange(badge.RightColor) && IsInRange(badge.Icon)));

    public static bool CanFound(PlayerAccount account) =>
        CanEnter(account, account.Config.ClanConfig.MinLeagueToCreateClan) && account.Wallet.Gold >= account.Config.ClanConfig.ClanCreationPrice;

    /// <param name="trophies">The player's trophies.</param>
    /// <param name="required">The trophies that the clan requires of new members; 0 for none.</param>
    public static bool HasEnoughTrophies(int trophies, int required) => trophies >= required;

    public static bool CanApply(PlayerAccount account) => CanEnter(account, account.Config.ClanConfig.MinLeagueToJoinClan);

    /// <summary>Takes the price of a new clan and makes the player its member.</summary>
    /// <exception cref="RequestException">The player cannot found a clan, or cannot pay.</exception>
    public static void Found(PlayerAccount account, DataClan clan)
    {
        if (!CanFound(account))
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The player cannot found a clan.");

        using var _ = account.Hold();
        account.Wallet.SpendGold(account.Config.ClanConfig.ClanCreationPrice);
        Join(account, clan);
    }

    /// <summary>Makes the player a member after the clan has accepted the application.</summary>
    public static void Enter(PlayerAccount account, DataClan clan, long now)
    {
        // A client that has just logged in may already know this from the account.
        if (account.Clan.Data.Id == clan.Id)
            return;

        using var _ = account.Hold();
        Join(account, clan);
        MissionRules.Count(account, MetagameMissionsType.JoinClan, 1, now);
    }

    public static void Join(PlayerAccount account, DataClan clan) => account.Clan.Replace(new DataClan { Id = clan.Id, Name = clan.Name, Badge = clan.Badge });

    /// <summary>Removes the player from the clan, together with the open request for help with a chest.</summary>
    public static void Leave(PlayerAccount account)
    {
        using var _ = account.Hold();
        account.Clan.Replace(null);
        if (account.Player.Data.ActiveChestHelpRequest == null)
            return;

        account.Player.Data.ActiveChestHelpRequest = null;
        account.Player.Touch();
    }

    private static bool CanEnter(PlayerAccount account, int league) =>
        !HasClan(account) && account.Player.Data.League >= league && FeatureRules.IsUnlocked(account, account.Config.ClanConfig.FeatureUnlocked);

    private static bool IsInRange(int code) => code is >= 0 and < MostBadges;
}
