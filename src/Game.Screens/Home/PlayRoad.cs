/*
 * Carries a tap through several checks to a match request. Play passes the download notice and a
 * possible medkit introduction, then splits by the current mode into PlayEvent, which needs
 * energy, or PlayMode, which a reminder can replace. PlaySpecialEvent joins the event path from
 * another page after its own checks. Both paths end in Matches.Play with a MatchWish, and state is
 * read afresh from Caches along the way.
 */
using Game.Account.Modes;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Screens.Help;
using Game.Screens.Matches;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.Teams;
using Game.Screens.Widgets;

namespace Game.Screens.Home;

/// <summary>Runs all steps between a tap on the battle button and the match.</summary>
internal sealed partial class PlayRoad
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial MatchEntry Matches { get; }
    [Dependency] private partial CurrencyOffers Missing { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial Screens Screens { get; }

    private readonly Reminders _reminders = new();
    private readonly DownloadNotice _downloads = new();

    public async Task Play()
    {
        if (await _downloads.Show(isTeam: false))
            return;

        // Kept in a local so that the branch below still knows an introduction was shown; Divert
        // is then skipped and no second popup follows.
        var isIntroduced = Caches.ItemCache.ShouldShowHealthKitIntroduction;
        if (isIntroduced)
            await IntroduceMedkit();

        if (Caches.TeamCache.ActualGameMode?.Type.IsEventGameMode() == true)
            await PlayEvent();
        else if (isIntroduced || !await _reminders.Divert())
            PlayMode();
    }

    /// <summary>Starts a match of the special event from its page.</summary>
    /// <param name="report">Called with whether the player has too little energy.</param>
    public async Task PlaySpecialEvent(Action<bool> report)
    {
        // A null mode fails this pattern and passes, as do solo and event modes.
        if (Caches.TeamCache.ActualGameMode is { Type: var mode } && !mode.IsSoloGameMode() && !mode.IsEventGameMode())
        {
            await Screens.Tell("notice", "live_ops_events_mode");
            return;
        }

        if (Caches.ItemCache.ShouldShowHealthKitIntroduction)
            await IntroduceMedkit();

        if (Caches.PlayerCache.EventEnergy == null || await _downloads.Show(isTeam: true))
            return;

        // Reported before PlayEvent, so the caller learns of a shortage before CoverEnergy is
        // awaited.
        report(!Caches.PlayerCache.HasEnoughEnergyToEvent);
        await PlayEvent();
    }

    /// <summary>Changes whether the player is marked as ready in the team.</summary>
    public async Task BeReady(HomeTeam team)
    {
        if (!await _downloads.Show(isTeam: true))
            await team.ToggleReady();
    }

    /// <summary>Explains once what players can buy in matches. The match follows in any case.</summary>
    private async Task IntroduceMedkit()
    {
        await Screens.Open<GenericCarouselPopupViewController>(Assets.Load<Introduction>("MedkitIntroduction")!);
        // Set after the awaited popup, so an exception from Open leaves the introduction unseen.
        PlayerPreferences.HasSeenHealthKitIntroduction = true;
    }

    private async Task PlayEvent()
    {
        // Play does not check EventEnergy itself, so its route relies on this test.
        if (Caches.PlayerCache.EventEnergy == null)
            Log.Error("Tried starting an event battle with EventEnergy null. Aborting.");
        else if (await Missing.CoverEnergy("PlayEventButtonClick"))
            Matches.Play(new MatchWish { IsPayingEnergy = true });
    }

    private void PlayMode()
    {
        Caches.LiveOpsEventsCache.ResetEventsAccumulatedPoints();
        var mode = Caches.TeamCache.ActualGameMode;
        // Only warns: one player in a mode for three sees the message, and the match is still
        // requested.
        if (mode is { TeamSize: >= 2 } && Caches.TeamCache.ActualTeam.Size < mode.TeamSize)
            Wireframe.ShowMessage("main_menu_warning_reduced_team", ToastMessageType.Warning);

        Matches.Play(new MatchWish { GameModeSlotsGroup = mode?.Spec.GameModeSlotsGroup });
    }
}
