/*
 * Builds the cells of the play menu from the configured slots, the team and the player's progress,
 * and handles taps on them. Modes describes the ordinary slots, while Event covers the one for the
 * special event. A tap on an available cell goes through GameModeChoice and closes the screen; a
 * new mode must first be revealed, which may bring rewards. Present and Dismiss frame the visit as
 * an analytics interaction, whose id the reports share.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.AbTests;
using Game.Account.Modes;
using Game.Account.Routes;
using Game.Account.TrophyRoad;
using Game.Metagame;
using Game.Metagame.Modes;
using Game.Metagame.Teams;
using Game.Platform.Assets;
using Game.Platform.Reporting;
using Game.Screens.Events;
using Game.Screens.Measurements;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Widgets;

namespace Game.Screens.Modes;

/// <summary>Lets the player choose the next game mode of the team.</summary>
[Screen, Measured("GameModeViewController", Segment = "GameModesView")]
public sealed partial class GameModesViewController : MenuController<GameModesView>
{
    /// <summary>The arena whose modes are hidden unless an A/B test shows them.</summary>
    private const string ZooRailArenaIdentifier = "arena_04";

    /// <summary>
    /// Names the interaction for starting, stopping and looking up its id, here and in
    /// GameModeChoice, so all of them must use the same text.
    /// </summary>
    private const string Origin = "GameModesView";

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameTeamClient Client { get; }
    [Dependency] private partial GameModeSchedule Schedule { get; }
    [Dependency] private partial RewardPresentation Presentation { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial IAssetSystem? Downloads { get; }

    private readonly GameModeChoice _choice = new(Origin);
    /// <summary>
    /// Keys of the slots revealed on this screen; Describe passes them on as IsJustRevealed.
    /// </summary>
    private readonly HashSet<string> _revealed = [];

    [Bind]
    public IReadOnlyList<GameModeCell> Modes =>
    [
        .. from slot in Caches.Account.Config.GameModeConfig.GetSlots(Caches.TeamCache.ActualTeamTeamGameModeSlotsGroup())
           where !slot.IsEventSlot && IsShown(slot)
           select Describe(slot),
    ];

    /// <summary>The special event while it runs or is announced; otherwise none.</summary>
    [Bind]
    public GameModeEventCell? Event
    {
        get
        {
            // The event stays hidden while assets are still to be downloaded. Without an asset
            // system, that condition does not hold it back.
            if (Caches.LiveOpsEventsCache.SpecialEvent is not { } special || Downloads is { HasAssetsToDownload: true } || Schedule.Slots.FirstOrDefault(static slot => slot.IsEventSlot) is not { } slot)
                return null;

            // The team can only be checked against an active mode, so a slot without one is
            // handled first.
            var state = slot.GetActiveGameMode(Now) is not { } active ? GameModeSlotState.ComingSoon
                : Caches.TeamCache.ActualTeam.IsAllowedToPlayGameMode(active.Spec) ? GameModeSlotState.Available
                : GameModeSlotState.Unavailable;
            return new GameModeEventCell(slot, special, state, slot.Key == Caches.TeamCache.ActualGameModeSlot?.Key);
        }
    }

    private long Now => Caches.Clock.Now();

    protected override void Present()
    {
        base.Present();
        // Comes before the reports below, which refer to this interaction.
        Analytics.StartInteraction(Origin);
        this.ReportShow(interaction: Origin);
        // Gives one text such as "a,New|b," in which slot b has no tag.
        Analytics.Send(new GameModeChooseGameModeSlots(string.Join('|', Schedule.Slots.Select(slot => $"{slot.Key},{Schedule.GetGameModeTag(slot)}")), Analytics.GetInteractionId(Origin)));
    }

    protected override void Dismiss()
    {
        // The exit is reported while the interaction still exists.
        this.ReportExit(interaction: Origin);
        Analytics.StopInteraction(Origin);
        base.Dismiss();
    }

    /// <summary>
    /// Looks at the next mode too, so a slot is already hidden while it waits for a mode in that
    /// arena.
    /// </summary>
    private bool IsShown(MetagameGameModeSlot slot) =>
        Caches.RemoteAbTestCache.IsAbTestFeatureOn("enable_zoo_rail_map") || !slot.GetActiveOrNextGameMode(Now).Key.Contains(ZooRailArenaIdentifier, StringComparison.OrdinalIgnoreCase);

    private GameModeCell Describe(MetagameGameModeSlot slot)
    {
        // The feature must be enabled and its trophies also claimed on the trophy road. The first
        // call always runs, so trophies is set even when the result is false.
        var isFeatureOpen = Caches.UnlockedFeaturesCache.IsFeatureEnabled(slot.Requirements?.FeatureUnlocked, out var trophies) && Caches.PlayerCache.TrophyRoadClaimed >= trophies;
        // The higher requirement counts: 300 trophies for the feature and 500 for the slot give
        // 500.
        return new GameModeCell(
            slot, StateOf(slot, isFeatureOpen), Math.Max(trophies, slot.MinTrophiesToUnlock),
            slot.IsLocked(Caches.PlayerCache.MaxLeague, isFeatureOpen), slot.Key == Caches.TeamCache.ActualGameModeSlot?.Key, _revealed.Contains(slot.Key));
    }

    /// <summary>
    /// The order matters: a slot without an active mode is coming soon even if its feature is
    /// closed, and a new mode can be revealed only if the team may play it.
    /// </summary>
    private GameModeSlotState StateOf(MetagameGameModeSlot slot, bool isFeatureOpen)
    {
        if (slot.GetActiveGameMode(Now) is not { } active)
            return GameModeSlotState.ComingSoon;

        if (!isFeatureOpen || !Caches.TeamCache.ActualTeam.IsAllowedToPlayGameMode(active.Spec))
            return GameModeSlotState.Unavailable;

        return Schedule.GetGameModeTag(slot) == GameModeTag.New ? GameModeSlotState.TapToReveal : GameModeSlotState.Available;
    }

    /// <summary>
    /// An unavailable cell falls through without a reaction; its text already names the obstacle.
    /// </summary>
    [Handler]
    private void Choose(GameModeCell cell)
    {
        if (cell.IsLocked)
            return;

        if (cell.State == GameModeSlotState.ComingSoon)
            Wireframe.ShowMessage("gamemode_not_available_yet", ToastMessageType.Warning);
        else if (cell.State == GameModeSlotState.TapToReveal)
            Reveal(cell.Slot).Forget();
        else if (cell.State == GameModeSlotState.Available)
            Play(cell.Slot);
    }

    [Handler]
    private void ChooseEvent()
    {
        // Also covers the case that there is no event, since null does not match the pattern.
        if (Event is not { State: GameModeSlotState.Available } cell)
            return;

        Schedule.SeeGameMode(cell.Slot);
        Play(cell.Slot);
    }

    [Handler] private void Explain(GameModeCell cell) => Present<GameModeInfoPopupViewController>(cell).Forget();

    [Handler] private void ExplainEvent() => Present<EventGameModeInfoPopupViewController>(Event!).Forget();

    /// <summary>Selects a mode and closes the screen at once. The home screen follows the team's mode when the server answers.</summary>
    private void Play(MetagameGameModeSlot slot)
    {
        // Must start before Close: GameModeChoice reads the interaction id before its first await,
        // while the visit still lasts.
        _choice.Play(slot).Forget();
        Close();
    }

    private async Task Reveal(MetagameGameModeSlot slot)
    {
        var key = slot.GetActiveGameMode(Now)?.Key ?? "";
        Analytics.Send(new GameModeReveal(key, slot.Key, Analytics.GetInteractionId(Origin)));
        // Both marks are set before the server answers, and a failed request leaves them in place.
        // The key is added first, so that a cell described after SeeGameMode already counts as
        // just revealed.
        _revealed.Add(slot.Key);
        Schedule.SeeGameMode(slot);
        try
        {
            var present = await Client.RevealGameMode(key);
            // A reveal without rewards shows nothing more.
            if (present.Rewards.Count > 0)
                await Presentation.Show(present, "game_mode_reveal");
        }
        catch (RequestException)
        {
            Wireframe.ShowMessage("game_mode_reveal_failed", ToastMessageType.Error);
        }
    }

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        (account.Player.Data.Trophies, account.Player.Data.MaxTrophies, account.Player.Data.League) = (240, 240, 3);
        account.Player.Touch();
        EventSamples.BeginSpecialEvent(account);
    }

    /// <summary>Reports all slots of the play menu with their tags.</summary>
    [AnalyticsEvent("GameModeChooseGameModeSlots")]
    private sealed record GameModeChooseGameModeSlots(string GameModeSlots, string InteractionId);

    /// <summary>
    /// GameMode holds the key of the revealed mode, or an empty text if the slot had no active mode
    /// at that moment.
    /// </summary>
    [AnalyticsEvent("GameModeReveal")]
    private sealed record GameModeReveal(string GameMode, string GameModeSlot, string InteractionId);
}
