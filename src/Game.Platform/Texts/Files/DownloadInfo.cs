namespace Game.Platform.Texts;

/// <summary>The path and the language of a downloaded table.</summary>
public sealed record DownloadInfo(string Path, string Language);
