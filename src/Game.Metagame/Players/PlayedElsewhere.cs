using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Collections;
using Game.Account.Events;
using Game.Account.Items;
using Game.Account.Players;
using Game.Account.Tutorials;
using Game.Metagame.Connection;
using Game.Metagame.Modes;
using Game.Metagame.Teams;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.Players;

/// <summary>After matches on another device, marks on this one as seen whatever the account proves that the player knows.</summary>
/// <remarks>
/// Preferences store which introductions a player has seen on this device. If the account's data show that an introduction is not needed, it gets a
/// line here. The account does not contain everything, for example which offers were looked at. Each device remembers those by itself.
/// </remarks>
[Listens]
public sealed partial class PlayedElsewhere : IDisposable
{
    private static readonly ConditionalTutorialType[] Lessons =
        [ConditionalTutorialType.FirstItem, ConditionalTutorialType.FirstWeaponAttribute, ConditionalTutorialType.PresentTrophyRoad, ConditionalTutorialType.NewCharUpgradeSystem];

    /// <summary>The subjects of the tips in matches that appear only the first few times.</summary>
    private static readonly string[] Tips = ["Stars", "Water", "consumable_barrel", "consumable_crate", "consumable_trap", "consumable_vest"];

    private PlayerStats? _news;
    private bool _isLoggedIn;

    public PlayedElsewhere() => Pushes.Subscribe(IPlayers.Experienced, Count);

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial GameModeSchedule Modes { get; }
    [Dependency] private partial MetagameTeamClient Teams { get; }
    [Dependency] private static partial IMetagameClient Pushes { get; }

    public void Dispose() => Pushes.Unsubscribe(IPlayers.Experienced);

    /// <summary>Applies the statistics of the last login. Call this once the account is loaded.</summary>
    internal void CatchUp()
    {
        if (_news is not { } stats)
            return;

        _news = null;
        NoteSights();
        foreach (var (animal, played) in stats.CharStats)
            PlayerPreferences.NoteUsesOfSpecial(animal, (int)played.MatchesPlayed);

        if (Caches.PlayerCache.IsExperienced)
            NoteIntroductions();
    }

    /// <remarks>The server sends the statistics before it answers a login. At the
    /// first login, they are handled only after the account is loaded.</remarks>
    private void Count(PlayerStats stats)
    {
        if (stats.CountMatches() is var played && played > PlayerPreferences.NumberOfMatchesPlayed)
            (PlayerPreferences.NumberOfMatchesPlayed, _news) = (played, stats);

        if (!_isLoggedIn)
            CatchUp();

        _isLoggedIn = true;
    }

    /// <summary>Marks the player's leagues, titles, instincts and modes as celebrated. This happened on the device where they were earned.</summary>
    private void NoteSights()
    {
        var (player, animals) = (Caches.PlayerCache, Caches.InventoryCache);
        MetagamePlayerCache.NoteLeagues(player.MaxLeague);
        (PlayerPreferences.LastTrophiesSeenOnTrophyRoad, PlayerPreferences.LastSeasonMaxTrophiesSeenOnTrophyRoad) = (player.Trophies, player.SeasonMaxTrophies);
        if (animals.GetAllCharacters().Exists(static animal => animal.PrestigeTitle != PrestigeTitle.None))
        {
            PlayerPreferences.ReachedAPrestigeTitle();
            animals.SetupHasSeenPrestigeAnimations();
        }

        foreach (var instinct in Caches.Account.Inventory.Data.CharacterUpgrades.SelectMany(static upgrade => upgrade.AchievedPrimalInstincts?.Keys ?? []))
            PlayerPreferences.SetPrimalInstinctAsShown(instinct);

        foreach (var slot in Modes.Slots)
            Teams.Uncover(slot).Forget();
    }

    /// <summary>Marks the introductions for beginners as seen. An experienced player knows what they explain.</summary>
    private void NoteIntroductions()
    {
        foreach (var lesson in Lessons)
            PlayerPreferences.SetReminderDisabled(lesson);

        foreach (var subject in Tips)
            PlayerPreferences.NoteTimesToldOf(subject, PlayerPreferences.NumberOfMatchesPlayed);

        PlayerPreferences.SetHasSeenJoinClanLandingPopup();
        PlayerPreferences.SetHasSeenJoinClanLandingPopupOnLeague3();
        PlayerPreferences.SetHasSeenLeaderBoards();
        PlayerPreferences.SetHasAddFriendButtonBeenClicked();
        PlayerPreferences.HaveSeenSocialButtonHighlight = true;
        if (MedKitRules.AreForSale(Caches.Account))
            PlayerPreferences.HasSeenHealthKitIntroduction = true;

        if (Caches.Account.IsEconomyGroupOne)
            PlayerPreferences.ShouldShowGroupOneEconomyPopup = false;

        if (EventRules.IsOpen(Caches.Account))
            Caches.LiveOpsEventsCache.RememberEvents();

        if (CollectionRules.IsOpen(Caches.Account))
            PlayerPreferences.FirstTimeOpeningCollections = false;
    }
}
