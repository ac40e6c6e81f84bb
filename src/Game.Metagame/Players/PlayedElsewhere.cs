using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Collections;
using Game.Account.Events;
using Game.Account.Items;
using Game.Account.Players;
using Game.Account.Tutorials;
using Game.Metagame.Connection;
using Game.Metagame.Modes;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.Players;

/// <summary>Brings this device up to date after matches on another one: what the account tells of the player is no news to him here.</summary>
/// <remarks>
/// Preferences note what a player has seen on this device. An introduction that some of the account's data answers gets a line here;
/// what the account cannot know, as an offer that he has looked at, each device remembers for itself.
/// </remarks>
[Listens]
public sealed partial class PlayedElsewhere : IDisposable
{
    private static readonly ConditionalTutorialType[] Lessons =
        [ConditionalTutorialType.FirstItem, ConditionalTutorialType.FirstWeaponAttribute, ConditionalTutorialType.PresentTrophyRoad, ConditionalTutorialType.NewCharUpgradeSystem];

    private PlayerStats? _news;
    private bool _isLoggedIn;

    public PlayedElsewhere() => Pushes.Subscribe(IPlayers.Experienced, Count);

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial GameModeSchedule Modes { get; }
    [Dependency] private static partial IMetagameClient Pushes { get; }

    public void Dispose() => Pushes.Unsubscribe(IPlayers.Experienced);

    /// <summary>Takes in what a login has told, once the account is that of today.</summary>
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

    /// <remarks>The server tells it before it answers a login. Of the first one, this is heard when the account is there.</remarks>
    private void Count(PlayerStats stats)
    {
        if (stats.CountMatches() is var played && played > PlayerPreferences.NumberOfMatchesPlayed)
            (PlayerPreferences.NumberOfMatchesPlayed, _news) = (played, stats);

        if (!_isLoggedIn)
            CatchUp();

        _isLoggedIn = true;
    }

    /// <summary>Leagues, titles, instincts and modes that the player has were celebrated where he got them.</summary>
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

        foreach (var slot in Modes.Slots.Where(slot => !Modes.IsLocked(slot)))
            Modes.SeeGameMode(slot);
    }

    /// <summary>Who has played for so long has found everything that home introduces to newcomers.</summary>
    private void NoteIntroductions()
    {
        foreach (var lesson in Lessons)
            PlayerPreferences.SetReminderDisabled(lesson);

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
