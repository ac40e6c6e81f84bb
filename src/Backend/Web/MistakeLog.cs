namespace Backend.Web;

/// <summary>Reports the mistakes in files that operators edit, each once, and says when a file has none left.</summary>
/// <param name="note">Receives what operators have mended.</param>
public sealed class MistakeLog(Action<string> report, Action<string> note)
{
    private readonly Dictionary<string, IReadOnlyCollection<string>> _mistakes = [];

    /// <param name="mistakes">All mistakes that the file has now.</param>
    /// <param name="isNew">True if the file has another text than last time. Its author then reads of all mistakes again.</param>
    public void Compare(string file, IReadOnlyCollection<string> mistakes, bool isNew)
    {
        var last = _mistakes.GetValueOrDefault(file) ?? [];
        _mistakes[file] = mistakes;
        foreach (var mistake in isNew ? mistakes : mistakes.Except(last))
            report(mistake);

        if (mistakes.Count == 0 && last.Count > 0)
            note($"{file} has no mistakes left");
    }
}
