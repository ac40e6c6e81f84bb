namespace Engine;

/// <summary>Sounds, and the events that play them, which load and unload together.</summary>
[Presentation]
public sealed partial class AudioBank : DataAsset
{
    [Field] public List<SoundSource> Sounds { get; set; } = [];
    [Field] public List<SoundCue> Cues { get; set; } = [];

    /// <summary>What the sounds are made of; empty when code has made the bank.</summary>
    internal byte[] Text { get; private set; } = [];

    protected internal override void OnRead(ContentReader reader) => Text = [.. Text, .. reader.Content];

    protected internal override void CopyFields(EngineObject source, CopyContext copy)
    {
        base.CopyFields(source, copy);
        var other = (AudioBank)source;
        CopyMarkedFields(other, copy);
        Text = other.Text;
    }
}
