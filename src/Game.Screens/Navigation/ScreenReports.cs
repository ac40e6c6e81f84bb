using Game.Metagame;
using Game.Metagame.Players;
using Game.Platform.Reporting;

namespace Game.Screens.Navigation;

/// <summary>Tells analytics how players use the screens that the makers follow: they come, go, and have buttons.</summary>
/// <remarks>Before there is a player, nobody hears of it.</remarks>
public static partial class ScreenReports
{
    [Dependency] private static partial GameAnalytics Analytics { get; }

    private const string Kind = "Metagame";
    private const string Flow = "Interface";

    extension(ViewController screen)
    {
        /// <param name="availableRewards">What waits for the player there.</param>
        /// <param name="interaction">The name of the visit that it belongs to, if that goes on beside the others.</param>
        /// <param name="mode">Which of several screens in one it is.</param>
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

        /// <param name="rewards">What the button brings.</param>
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
