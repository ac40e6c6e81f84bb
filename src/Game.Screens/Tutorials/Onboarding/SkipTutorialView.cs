/*
 * Shows the skip button only in the onboarding match and only if the remote setting allows it,
 * which Awake decides once. A press leads to Ask, and after the player confirms, Leave reports the
 * skip and restarts the game.
 */
using Game.Match.Simulation;
using Game.Metagame.Tutorials;
using Game.Platform.RemoteSettings;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Startup;
using Game.Screens.Widgets;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Screens.Tutorials;

/// <summary>The button that skips the first match, if a remote setting allows it.</summary>
public sealed partial class SkipTutorialView : Behaviour
{
    [Dependency] private partial GameCore? Core { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial IAppDelegate? App { get; }
    [Dependency] private static partial Screens Screens { get; }

    [Field] private SceneObject _skip = null!;

    [Handler]
    public async Task Ask()
    {
        if (await Screens.Ask("skip_tutorial", "skip_tutorial_description", yes: "skip_tutorial", no: "cancel"))
            await OnboardingCheats.Skip(Leave);
    }

    /// <summary>
    /// Without a core the pattern does not match, so the button is hidden and the setting is not
    /// read.
    /// </summary>
    protected override void Awake() => _skip.SetActive(Core is { RefereeHolder.MatchType: MatchType.TutorialOnboarding } && RemoteConfig.Get<SkipTutorialConfig>("SkipTutorialConfig").Enabled);

    private void Leave()
    {
        // The event has to be recorded before recording stops, and both come before the restart.
        Analytics.Send(new Skipped());
        Analytics.StopRecordingAndSendEvents();
        App?.RestartGame();
    }

    public sealed record SkipTutorialConfig
    {
        /// <summary>
        /// False unless the setting provides a value.
        /// </summary>
        public bool Enabled { get; init; }
    }

    [AnalyticsEvent("TutorialSkipped")]
    internal sealed record Skipped;
}
