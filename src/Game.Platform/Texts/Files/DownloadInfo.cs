namespace Game.Platform.Texts;

/// <summary>Where a downloaded table lies, and its language.</summary>
public sealed record DownloadInfo(string Path, string Language);
