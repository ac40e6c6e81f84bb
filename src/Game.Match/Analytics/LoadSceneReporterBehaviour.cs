using Game.Platform.Reporting;

namespace Game.Match.Analytics;

/// <summary>Reports how long an arena took to load until it was on the screen.</summary>
public sealed partial class LoadSceneReporterBehaviour : Behaviour
{
    [Dependency] private partial GameAnalytics Analytics { get; }

    private string _sceneName = "";
    private double _loadingSince;
    private int _counter;

    /// <param name="loadingSince">Value of the runtime's real clock at the start of loading, in seconds.</param>
    public void Setup(double loadingSince, string sceneName) =>
        (_loadingSince, _sceneName, _counter) = (loadingSince, sceneName, 0);

    protected override void Update()
    {
        // The first frame still does work left over from loading.
        if (++_counter < 2)
            return;

        var seconds = Runtime.Current.Options.RealClock.Seconds - _loadingSince;
        Analytics.Send(new ArenaLoaded(_sceneName, (int)(seconds * 1000), IsAsync: true));
        SceneObject.Destroy();
    }

    /// <param name="LoadTime">Milliseconds from the start of loading to the second frame after it.</param>
    [AnalyticsEvent("OnLoadGameplayScene", HasCapitalKeys = true)]
    private sealed record ArenaLoaded(string SceneName, int LoadTime, [property: AnalyticsKey("asyncLoad")] bool IsAsync);
}
