using Backend.Web;
using Game.LiveOps.Pages;

namespace Thicket.Serve;

/// <summary>Reports the mistakes in pages that operators write while the server runs, each once, and also when the last one is mended.</summary>
/// <param name="originals">The files of the game that operators can replace. Pages may refer to them.</param>
/// <param name="note">Receives what operators have mended.</param>
internal sealed class EditedPages(EditedFiles files, IReadOnlyCollection<string> originals, Action<string> report, Action<string> note)
{
    private const string Popups = "popups/", Inbox = "inbox/", DefaultPage = "en.html";

    private readonly MistakeLog _mistakes = new(report, note);
    private readonly Dictionary<string, Reviewed> _reviewed = [];

    public void Check()
    {
        foreach (var folder in FindFolders(Popups))
            Check(folder, FindBeside(folder + "/", [folder]));

        // The pages of the inbox share the pictures in the parent folder.
        var folders = FindFolders(Inbox);
        var beside = FindBeside(Inbox, folders.Prepend(Inbox[..^1]));
        foreach (var folder in folders)
            Check(folder, beside);
    }

    private string[] FindFolders(string place) => [.. files.FindFolders(place).Select(name => $"{place}{name}")];

    /// <summary>The files to which the pages of a place may refer, relative to it.</summary>
    private string[] FindBeside(string place, IEnumerable<string> folders) =>
        [.. folders.SelectMany(files.FindFiles).Concat(originals).Where(name => name.StartsWith(place, StringComparison.Ordinal)).Select(name => name[place.Length..]).Distinct()];

    private void Check(string folder, string[] beside)
    {
        var defaultPage = $"{folder}/{DefaultPage}";
        if (files.FindText(defaultPage) == null)
        {
            _reviewed.Remove(defaultPage);
            _mistakes.Compare(defaultPage, [$"{folder} has no {DefaultPage}, which players see if there is no page in their language."], isNew: false);
        }

        foreach (var page in files.FindFiles(folder).Where(static name => name.EndsWith(".html", StringComparison.OrdinalIgnoreCase)))
        {
            // A page may have been written before its pictures.
            var last = _reviewed.GetValueOrDefault(page);
            if (files.FindText(page) is not { } text || (last?.Text == text && last.Beside.SequenceEqual(beside)))
                continue;

            _reviewed[page] = new Reviewed(text, beside);
            _mistakes.Compare(page, [.. new PageReview(page, text, page.StartsWith(Popups, StringComparison.Ordinal), beside).Run().Select(static problem => $"{problem}")], last?.Text != text);
        }
    }

    /// <param name="Beside">The files that existed when the page was reviewed.</param>
    private sealed record Reviewed(string Text, string[] Beside);
}
