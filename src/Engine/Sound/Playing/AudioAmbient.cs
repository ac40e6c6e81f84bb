namespace Engine;

/// <summary>Posts an event on its own object at chosen moments, for ambient sounds such as a river, a fire or a machine.</summary>
public partial class AudioAmbient : Behaviour
{
    [Dependency] private partial AudioSystem Audio { get; }

    [Field] public string Event { get; set; } = "";

    /// <summary>The moments at which the event is posted; with an empty list, the object stays silent.</summary>
    [Field] public List<AudioTrigger> Triggers { get; set; } = [AudioTrigger.Start];

    /// <summary>The playing id of the last post.</summary>
    public uint PlayingId { get; private set; }

    public void Play() => PlayingId = Audio.Post(Event, SceneObject);

    public void Stop(float fadeSeconds = 0) => Audio.Stop(PlayingId, fadeSeconds);

    protected override void Awake() => Handle(AudioTrigger.Awake);
    protected override void OnEnable() => Handle(AudioTrigger.Enable);
    protected override void Start() => Handle(AudioTrigger.Start);
    protected override void OnDisable() => Handle(AudioTrigger.Disable);
    protected override void OnDestroy() => Handle(AudioTrigger.Destroy);

    private void Handle(AudioTrigger trigger)
    {
        if (Triggers.Contains(trigger))
            Play();
    }
}
