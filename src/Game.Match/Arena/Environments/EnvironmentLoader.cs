/*
 * Cycles endlessly through a list of environments, using two timestamps of which one is always
 * parked at double.MaxValue after the first load. Unscaled time keeps it running when the game's
 * time is slowed or paused.
 */
namespace Game.Match.Arena;

/// <summary>Loads one environment after the other, for previews.</summary>
public sealed partial class EnvironmentLoader : Behaviour
{
    [Dependency] private partial EnvironmentLoadingManager Environments { get; }

    [Field] private EnvironmentSpec[] _environmentsToLoad = [];
    [Field] private float _delaySecondsAfterLoad = 5;
    [Field] private float _delaySecondsAfterUnload = 3;

    private int _indexOfCurrentEnvironment = -1;
    /// <summary>
    /// Starts at 0, so the first Update with a filled list loads at once. With the default delays,
    /// a load at second 10 leads to an unload at 15 and the next load at 18.
    /// </summary>
    private double _timestampUntilNextLoad;
    private double _timestampUntilNextUnload;

    protected override void Update()
    {
        var now = Runtime.Current.Time.UnscaledNow;
        if (_environmentsToLoad.Length == 0)
            return;

        if (now >= _timestampUntilNextLoad)
        {
            _indexOfCurrentEnvironment = (_indexOfCurrentEnvironment + 1) % _environmentsToLoad.Length;
            Environments.LoadEnvironment(_environmentsToLoad[_indexOfCurrentEnvironment]);
            _timestampUntilNextLoad = double.MaxValue;
            _timestampUntilNextUnload = now + _delaySecondsAfterLoad;
        }
        else if (now >= _timestampUntilNextUnload)
        {
            Environments.UnloadCurrentEnvironment();
            _timestampUntilNextUnload = double.MaxValue;
            _timestampUntilNextLoad = now + _delaySecondsAfterUnload;
        }
    }
}
