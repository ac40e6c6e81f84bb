namespace Game.Platform.Clock;

/// <summary>Moves <see cref="SafeDateTime"/> on with the frames.</summary>
internal sealed class SafeDateTimeEngineListener : Behaviour
{
    public TrustedClock Clock { get; set; } = null!;

    protected override void Start() => Clock.Start();
    protected override void Update() => Clock.Update();
    protected override void OnApplicationPause(bool paused) => Clock.SetPaused(paused);
}
