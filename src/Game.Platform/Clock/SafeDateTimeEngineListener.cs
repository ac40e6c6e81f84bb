/*
 * Hands the engine's start, frame and pause callbacks to a TrustedClock, which must be assigned
 * before the first of them.
 */
namespace Game.Platform.Clock;

/// <summary>Updates <see cref="SafeDateTime"/> in each frame.</summary>
internal sealed class SafeDateTimeEngineListener : Behaviour
{
    public TrustedClock Clock { get; set; } = null!;

    protected override void Start() => Clock.Start();
    protected override void Update() => Clock.Update();
    protected override void OnApplicationPause(bool paused) => Clock.SetPaused(paused);
}
