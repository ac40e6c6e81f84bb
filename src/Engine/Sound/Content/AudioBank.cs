namespace Engine;

/// <summary>Sounds, and the events that play them, which load and unload together.</summary>
[Presentation]
public sealed partial class AudioBank : DataAsset
{
    [Field] public List<SoundSource> Sounds { get; set; } = [];
    [Field] public List<SoundCue> Cues { get; set; } = [];

    /// <summary>What the sounds are made of; empty when code has made the bank.</summary>
    internal byte[] Text { get; private set; } = [];

    protected internal override void OnRead(ContentReader reader)
    {
        Text = [.. Text, .. reader.Content];
        // Each quotes first what is written wrongly.
        foreach (var problem in FindProblems())
            reader.ReportWord(problem.Split('"')[1], problem);
    }

    protected internal override void CopyFields(EngineObject source, CopyContext copy)
    {
        base.CopyFields(source, copy);
        var other = (AudioBank)source;
        CopyMarkedFields(other, copy);
        Text = other.Text;
    }

    /// <summary>What would otherwise only be missed when it should be heard.</summary>
    private IEnumerable<string> FindProblems()
    {
        var sounds = Sounds.Select(static sound => sound.Name).ToHashSet();
        var silent = from cue in Cues
                     from sound in cue.Play.Concat(cue.Along).Concat(cue.Choices.Values)
                     where !sounds.Contains(sound)
                     select $"{cue.Name} plays \"{sound}\", and the bank has no such sound{Spelling.Hint(sound, sounds)}";
        return silent.Concat(Sounds.OfType<Song>().Select(SongRenderer.FindProblem).OfType<string>());
    }
}
