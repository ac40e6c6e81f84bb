namespace Engine;

public sealed partial class AudioSystem
{
    private readonly List<LoadedBank> _banks = [];
    private readonly Dictionary<string, (SoundCue Cue, LoadedBank Bank)> _cues = new(StringComparer.Ordinal);

    /// <summary>Makes the events of a bank known; its sounds are calculated meanwhile.</summary>
    /// <returns>The calculation, for those who need it done.</returns>
    public Task AddBank(AudioBank content)
    {
        var bank = new LoadedBank(content);
        _banks.Add(bank);
        AddCues(bank);
        return Task.Run(bank.RenderAll);
    }

    /// <summary>Ends the sounds of a bank and forgets its events.</summary>
    public void RemoveBank(AudioBank content)
    {
        if (_banks.Find(bank => bank.Content == content) is not { } removed)
            return;

        foreach (var voice in _voices)
        {
            if (removed.Find(voice.Source.Name) == voice.Sound)
                voice.Stop(0.05f);
        }

        _banks.Remove(removed);
        _cues.Clear();
        foreach (var bank in _banks)
            AddCues(bank);
    }

    private void AddCues(LoadedBank bank)
    {
        foreach (var cue in bank.Content.Cues)
            _cues[cue.Name] = (cue, bank);
    }
}
