namespace Engine;

/// <summary>Posts an event on its own object at chosen moments: a river, a fire, a humming machine.</summary>
public partial class AudioAmbient : Behaviour
{
    [Field] private string _event = "";
    [Field] private List<AudioTrigger> _triggers = [AudioTrigger.Start];

    public string Event => _event;

    /// <summary>When the event is posted; an empty list keeps the object silent.</summary>
    public List<AudioTrigger> Triggers => _triggers;

    /// <summary>The playing id of the last post.</summary>
    public uint PlayingId { get; private set; }

    public void Play() => PlayingId = AudioSystem.Current.Post(_event, SceneObject);

    public void Stop(float fadeSeconds = 0) => AudioSystem.Current.Stop(PlayingId, fadeSeconds);

    protected override void Awake() => Handle(AudioTrigger.Awake);
    protected override void OnEnable() => Handle(AudioTrigger.Enable);
    protected override void Start() => Handle(AudioTrigger.Start);
    protected override void OnDisable() => Handle(AudioTrigger.Disable);
    protected override void OnDestroy() => Handle(AudioTrigger.Destroy);

    private void Handle(AudioTrigger trigger)
    {
        if (_triggers.Contains(trigger))
            Play();
    }
}
