using Backend.Web;
using Game.LiveOps.Pages;

namespace Thicket.Serve;

/// <summary>Reports the mistakes in pages that operators write while the server runs, once for each version of a page.</summary>
/// <param name="originals">The files of the game that operators can replace. Pages may refer to them.</param>
internal sealed class EditedPages(EditedFiles files, IReadOnlyCollection<string> originals, Action<string> report)
{
    private const string Popups = "popups/", Inbox = "inbox/", DefaultPage = "en.html";

    private readonly Dictionary<string, string> _reviewed = [];

    public void Check()
    {
        foreach (var place in (ReadOnlySpan<string>)[Popups, Inbox])
        {
            // The pages of the inbox share the pictures in the parent folder.
            var folders = files.FindFolders(place).Select(name => $"{place}{name}").ToArray();
            foreach (var folder in folders)
                Check(folder, place == Popups ? [folder] : [Inbox[..^1], .. folders]);
        }
    }

    private void Check(string folder, string[] around)
    {
        if (files.FindText($"{folder}/{DefaultPage}") == null && _reviewed.TryAdd(folder, ""))
            report($"{folder} has no {DefaultPage}, which players see if there is no page in their language.");

        foreach (var page in files.FindFiles(folder).Where(static name => name.EndsWith(".html", StringComparison.OrdinalIgnoreCase)))
        {
            if (files.FindText(page) is not { } text || _reviewed.GetValueOrDefault(page) == text)
                continue;

            _reviewed[page] = text;
            var start = around[0] + "/";
            var beside = around.SelectMany(files.FindFiles).Concat(originals).Where(name => name.StartsWith(start, StringComparison.Ordinal)).Select(name => name[start.Length..]);
            foreach (var problem in new PageReview(page, text, page.StartsWith(Popups, StringComparison.Ordinal), [.. beside.Distinct()]).Run())
                report($"{problem}");
        }
    }
}
