using Game.Match.Simulation;

namespace Game.Match.Analytics;

/// <summary>Tells the analytics how long an arena took until it was on the screen.</summary>
public sealed class LoadSceneReporterBehaviour : Behaviour
{
    private IAnalytics _analytics = null!;
    private string _sceneName = "";
    private double _loadingSince;
    private int _counter;

    /// <param name="loadingSince">The reading of the runtime's real clock when the loading began.</param>
    public void Setup(IAnalytics analytics, double loadingSince, string sceneName) =>
        (_analytics, _loadingSince, _sceneName, _counter) = (analytics, loadingSince, sceneName, 0);

    protected override void Update()
    {
        // The first frame still makes up for what the loading left undone.
        if (++_counter < 2)
            return;

        var seconds = Runtime.Current.Options.RealClock.Seconds - _loadingSince;
        _analytics.OnLoadGameplayScene(_sceneName, (long)(seconds * 1000), useAsyncLoad: true);
        SceneObject.Destroy();
    }
}
