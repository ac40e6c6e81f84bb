/*
 * Runs a new PageReview on each ".html" file of the bundle and passes its problems on lazily,
 * while the caller enumerates them. The path decides whether a page is a popup, and against which
 * folder its file names are checked.
 */
using System.Text;

namespace Game.LiveOps.Pages;

/// <summary>Checks the HTML pages that are shipped with the game.</summary>
[ContentLoader(Extension)]
internal sealed class PageCheck : IContentCheck
{
    private const string Extension = ".html";
    private const string Popups = "/popups/";

    public IEnumerable<ContentProblem> Check(Bundle bundle)
    {
        var files = bundle.Files;
        foreach (var path in files.Where(static path => path.EndsWith(Extension, StringComparison.Ordinal)))
        {
            // The pictures of inbox pages are in the parent folder.
            var isPopup = path.Contains(Popups, StringComparison.Ordinal);
            var folder = path[..(path.LastIndexOf('/') + 1)];
            // "news/summer/index.html" gives "news/summer/" and then "news/", so names from the
            // page's own folder begin with "summer/".
            if (!isPopup)
                folder = folder[..(folder.TrimEnd('/').LastIndexOf('/') + 1)];

            var beside = files.Where(file => file.StartsWith(folder, StringComparison.Ordinal)).Select(file => file[folder.Length..]);
            foreach (var problem in new PageReview(path, Encoding.UTF8.GetString(bundle.ReadFile(path)!), isPopup, [.. beside]).Run())
                yield return problem;
        }
    }
}
