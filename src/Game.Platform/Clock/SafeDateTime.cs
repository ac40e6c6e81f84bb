/*
 * Forwards static reads and event subscriptions to one TrustedClock, owned by a shared Holder.
 * Creating the Holder also creates a scene object that outlives scene changes. Its listener drives
 * the clock, which takes over server answers only in Update.
 */
namespace Game.Platform.Clock;

/// <summary>A second trusted clock with its own stored state, for requests that need a date before the game's clock runs.</summary>
public static partial class SafeDateTime
{
    [Dependency] private static partial Holder Shared { get; }

    public static event Action<bool> OnValidationChanged
    {
        add => Clock.ValidationChanged += value;
        remove => Clock.ValidationChanged -= value;
    }

    public static DateTime UtcNow => Clock.UtcNow;
    public static bool Validated => Clock.Validated;
    public static DateTime LastValidTime => Clock.LastValidTime;

    private static TrustedClock Clock => Shared.Clock;

    private sealed class Holder
    {
        public Holder()
        {
            // The constructor restores the stored correction, so Validated can be true before the
            // first frame.
            Clock = new TrustedClock("SafeDateTime_ServerOffset", "SafeDateTime_LatestValidTime", "SafeDateTimeBoot", TimeSourcesData.Current.CreateClocks());
            var host = new SceneObject(nameof(SafeDateTimeEngineListener));
            host.KeepAcrossScenes();
            host.AddComponent<SafeDateTimeEngineListener>().Clock = Clock;
        }

        public TrustedClock Clock { get; }
    }
}
