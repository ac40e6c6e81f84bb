namespace Game.LiveOps.Popups;

/// <summary>The answer of the popup service.</summary>
public sealed record PopupsJsonData(IReadOnlyList<PopupJsonData>? Popups = null);

/// <summary>A popup as the service describes it. Every value may be missing.</summary>
public sealed record PopupJsonData
{
    public string? Id { get; init; }
    public string? Category { get; init; }
    public string? Html { get; init; }
    public IReadOnlyList<ImageData>? Images { get; init; }
    public IReadOnlyList<OfferJsonData>? Offers { get; init; }
    public IReadOnlyList<ImageData>? BackgroundImages { get; init; }
    public string? PlayerState { get; init; }
    public string? Metadata { get; init; }
}

/// <param name="Key">The file name, with or without the prefix "resources/".</param>
/// <param name="TemplateKey">The name of its placeholder in the page.</param>
public sealed record ImageData(string? Key = null, string? Url = null, string? TemplateKey = null);

public sealed record OfferJsonData(string? Id = null, string? Sku = null);
