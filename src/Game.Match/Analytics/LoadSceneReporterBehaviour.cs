using Game.Platform.Reporting;

namespace Game.Match.Analytics;

/// <summary>Tells the analytics how long an arena took until it was on the screen.</summary>
public sealed partial class LoadSceneReporterBehaviour : Behaviour
{
    [Dependency] private partial GameAnalytics Analytics { get; }

    private string _sceneName = "";
    private double _loadingSince;
    private int _counter;

    /// <param name="loadingSince">The reading of the runtime's real clock when the loading began.</param>
    public void Setup(double loadingSince, string sceneName) =>
        (_loadingSince, _sceneName, _counter) = (loadingSince, sceneName, 0);

    protected override void Update()
    {
        // The first frame still makes up for what the loading left undone.
        if (++_counter < 2)
            return;

        var seconds = Runtime.Current.Options.RealClock.Seconds - _loadingSince;
        Analytics.Send(new ArenaLoaded(_sceneName, (int)(seconds * 1000), IsAsync: true));
        SceneObject.Destroy();
    }

    /// <param name="LoadTime">From the start of the loading to the second frame after it, in milliseconds.</param>
    [AnalyticsEvent("OnLoadGameplayScene", HasCapitalKeys = true)]
    private sealed record ArenaLoaded(string SceneName, int LoadTime, [property: AnalyticsKey("asyncLoad")] bool IsAsync);
}
