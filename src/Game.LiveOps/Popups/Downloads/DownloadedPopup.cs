namespace Game.LiveOps.Popups;

/// <summary>A popup all of whose pictures are there.</summary>
internal sealed class DownloadedPopup(IPopupData data)
{
    /// <summary>For each placeholder the files that may take its place.</summary>
    private readonly ILookup<string, string> _images = data.Images.ToLookup(static image => $"{{{{{image.ImageKey}}}}}", static image => image.ImageName);

    public IPopupData Data => data;

    /// <summary>The page with files in the place of its placeholders.</summary>
    /// <param name="additional">Further texts of the page, and what takes their place.</param>
    /// <param name="order">Which file is taken where one placeholder has several.</param>
    public string CreatePage(IReadOnlyDictionary<string, string>? additional = null, int order = 0)
    {
        var page = _images.Aggregate(data.Html, (html, files) => html.Replace(files.Key, files.ElementAtOrDefault(order) ?? files.First(), StringComparison.Ordinal));
        return (additional ?? new Dictionary<string, string>()).Aggregate(page, static (html, pair) => html.Replace(pair.Key, pair.Value, StringComparison.Ordinal));
    }
}
