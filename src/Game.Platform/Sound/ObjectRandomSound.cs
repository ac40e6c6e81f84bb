/*
 * Start draws the first interval; Update adds up the frame times until they reach it, then draws
 * the next interval and plays the sound on its own object.
 */
namespace Game.Platform.Sound;

/// <summary>Plays a sound at random intervals.</summary>
public sealed partial class ObjectRandomSound : Behaviour
{
    [Dependency] private partial RandomSource Random { get; }

    private const int ShortestWait = 3;
    /// <summary>
    /// Inclusive because of the + 1 in ResetTimer: Next(7) adds 0 to 6 to the shortest wait.
    /// </summary>
    private const int LongestWait = 9;

    [Field] public SoundType SoundType { get; set; }

    private float _randomSeconds;
    private float _timeElapsed;

    /// <summary>Starts a new interval.</summary>
    [Handler]
    public void ResetTimer() => (_timeElapsed, _randomSeconds) = (0, ShortestWait + Random.Next(LongestWait + 1 - ShortestWait));

    protected override void Start() => ResetTimer();

    protected override void Update()
    {
        if (_randomSeconds > _timeElapsed)
        {
            _timeElapsed += Runtime.Current.Time.Delta;
            return;
        }

        ResetTimer();
        SoundsManager.Play(SoundType, SceneObject);
    }
}
