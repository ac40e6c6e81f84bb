namespace Game.LiveOps.Popups;

/// <summary>A popup with all its pictures on the disk.</summary>
internal sealed class DownloadedPopup(IPopupData data)
{
    /// <summary>The picture files for each placeholder in the page.</summary>
    private readonly ILookup<string, string> _images = data.Images.ToLookup(static image => $"{{{{{image.ImageKey}}}}}", static image => image.ImageName);

    public IPopupData Data => data;

    /// <summary>Creates the page by replacing the placeholders with file names.</summary>
    /// <param name="additional">Further placeholders and their values.</param>
    /// <param name="order">The index of the file to use for placeholders with several files.</param>
    public string CreatePage(IReadOnlyDictionary<string, string>? additional = null, int order = 0)
    {
        var page = _images.Aggregate(data.Html, (html, files) => html.Replace(files.Key, files.ElementAtOrDefault(order) ?? files.First(), StringComparison.Ordinal));
        return (additional ?? new Dictionary<string, string>()).Aggregate(page, static (html, pair) => html.Replace(pair.Key, pair.Value, StringComparison.Ordinal));
    }
}
