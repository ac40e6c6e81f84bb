namespace Game.LiveOps.Popups;

/// <summary>A picture of a popup's page.</summary>
/// <param name="ImageKey">The name of its placeholder, which is written as "{{key}}" in the page.</param>
/// <param name="ImageName">The file name in the popup's folder.</param>
public sealed record RemoteImageData(string ImageKey, string ImageUrl, string ImageName);
