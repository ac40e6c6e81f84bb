using Game.Metagame;
using Game.Metagame.Players;
using Game.Platform.Reporting;

namespace Game.Screens.Navigation;

/// <summary>Tells analytics when players open and close a screen, and which buttons they press on it.</summary>
/// <remarks>Nothing is sent before the player is logged in.</remarks>
public static partial class ScreenReports
{
    [Dependency] private static partial GameAnalytics Analytics { get; }

    private const string Kind = "Metagame";
    private const string Flow = "Interface";

    extension(ViewController screen)
    {
        /// <param name="availableRewards">The rewards that the player can claim on the screen.</param>
        /// <param name="interaction">The interaction that the event belongs to, if that runs beside the main one.</param>
        /// <param name="mode">The mode, for a screen that has several.</param>
        public void ReportShow(string? availableRewards = null, string? interaction = null, string? mode = null)
        {
            if (Runtime.Current.Find<MetagameCacheCollection>() is { } caches)
                Analytics.Send(new Shown(screen.ScreenName, screen.ScreenId, screen.OriginalLocation, Kind, new WalletParameters(caches), new StatusParameters(caches), availableRewards, Flow, FindInteraction(interaction), mode));
        }

        /// <inheritdoc cref="ReportShow"/>
        public void ReportExit(string? availableRewards = null, string? interaction = null)
        {
            if (Runtime.Current.Find<MetagameCacheCollection>() is { } caches)
                Analytics.Send(new Left(screen.ScreenName, screen.ScreenId, screen.OriginalLocation, Kind, new WalletParameters(caches), new StatusParameters(caches), availableRewards, Flow, FindInteraction(interaction)));
        }

        /// <param name="rewards">The rewards that the button brings.</param>
        /// <inheritdoc cref="ReportShow"/>
        public void ReportClick(string button, string? rewards = null, string? interaction = null)
        {
            if (Runtime.Current.Find<MetagameCacheCollection>() != null)
                Analytics.Send(new Clicked(screen.ScreenName, screen.ScreenId, screen.OriginalLocation, Kind, Flow, button, FindInteraction(interaction), rewards));
        }
    }

    private static string FindInteraction(string? name) => name == null ? Analytics.InteractionId : Analytics.GetInteractionId(name);

    [AnalyticsEvent("Interface_ScreenShow", HasCapitalKeys = true)]
    private sealed record Shown(
        string ScreenName, string ScreenId, string OriginalLocation, string ScreenKind, WalletParameters Wallet, StatusParameters Status, string? AvailableRewards, string Flow, string InteractionId, string? Mode);

    [AnalyticsEvent("Interface_ScreenExit", HasCapitalKeys = true)]
    private sealed record Left(
        string ScreenName, string ScreenId, string OriginalLocation, string ScreenKind, WalletParameters Wallet, StatusParameters Status, string? AvailableRewards, string Flow, string InteractionId);

    [AnalyticsEvent("Interface_ButtonClick", HasCapitalKeys = true)]
    private sealed record Clicked(string ScreenName, string ScreenId, string OriginalLocation, string ScreenKind, string Flow, string ButtonName, string InteractionId, string? Rewards);
}
