namespace Engine;

/// <summary>A set of sounds, and of the events that play them, which are loaded and unloaded together.</summary>
[Presentation]
public sealed partial class AudioBank : DataAsset
{
    [Field] public List<SoundSource> Sounds { get; set; } = [];
    [Field] public List<SoundCue> Cues { get; set; } = [];

    /// <summary>The text of the bank's files, by which its calculated sounds are cached; empty for a bank created by code.</summary>
    internal byte[] Text { get; private set; } = [];

    protected internal override void OnRead(ContentReader reader)
    {
        Text = [.. Text, .. reader.Content];
        // Each problem first quotes the wrong word, by which its line is found.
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

    /// <summary>Finds mistakes that would otherwise only be noticed when an event stays silent.</summary>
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
