using Game.Metagame;
using Game.Metagame.Seasons;
using Game.Platform.Preferences;
using Game.Screens.Home;
using Game.Screens.Seasons;
using Game.Screens.TrophyRoad;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Results;

/// <summary>Tells players once that a season has ended and the next one has begun. Players who do not have the trophy road yet are not told.</summary>
public sealed partial class SeasonDelegate
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameSeasonClient Seasons { get; }
    [Dependency] private partial Screens Screens { get; }

    private int _lastSeasonEndedPopupShown;
    private int _lastSeasonResetPopupShown;

    private MetagameSeasonCache Season => Caches.SeasonCache;

    public bool CanShowSeasonEndedPopup() => HomeNotice.IsPlayerFree && Season.WasReset && _lastSeasonEndedPopupShown != Season.CurrentId;

    public bool CanShowSeasonResetPopup() => HomeNotice.IsPlayerFree && Season.WasReset && _lastSeasonResetPopupShown != Season.CurrentId;

    /// <summary>Shows a short message, for the summary of a match.</summary>
    public void ShowSeasonEndedPopup()
    {
        if (!CanShowSeasonEndedPopup())
            return;

        _lastSeasonEndedPopupShown = Season.CurrentId;
        Screens.Tell("season_has_ended", "season_new_title", title: "season_has_ended_subtitle").Forget();
    }

    /// <summary>Shows in the menus how the animals' trophies were reset.</summary>
    public async Task ShowSeasonResetPopup()
    {
        if (!CanShowSeasonResetPopup())
            return;

        var season = _lastSeasonResetPopupShown = Season.CurrentId;
        if (Caches.InventoryCache.GetSeasonResetCharacters(Caches.Account.Config.SeasonConfig.TrophyResetThreshold) is not [var first, ..])
        {
            await Screens.Tell("season_new", SeasonTexts.ResetTip(Caches), title: "season_new_begins");
            See(season);
            return;
        }

        var popup = await Screens.Open<SeasonResetPopupViewController>();
        var best = Caches.InventoryCache.CharWithMostTrophies;
        var isFirstTitle = best is { PrestigeTitle: not PrestigeTitle.None } && !PlayerPreferences.HaveEverReachedAPrestigeTitle();
        Caches.InventoryCache.SetupHasSeenPrestigeAnimations();
        See(season);
        if (popup is { IsRoadWanted: true })
            await Screens.Open<ProgressionViewController>(new ProgressWish(ProgressionTabType.Mastery, isFirstTitle ? best!.Id : first.Id));
    }

    /// <summary>Marks a season as seen. If the next season has begun while the popup was open, that one gets a popup of its own.</summary>
    private void See(int season)
    {
        if (season == Season.CurrentId)
            Seasons.UpdateSeasonSeen();
    }
}
