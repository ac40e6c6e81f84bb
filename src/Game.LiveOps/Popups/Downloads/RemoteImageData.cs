namespace Game.LiveOps.Popups;

/// <summary>A picture of a popup's page.</summary>
/// <param name="ImageKey">The page has "{{" + key + "}}" in its place.</param>
/// <param name="ImageName">The name of its file in the popup's folder.</param>
public sealed record RemoteImageData(string ImageKey, string ImageUrl, string ImageName);
