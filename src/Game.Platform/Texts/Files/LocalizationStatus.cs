namespace Game.Platform.Texts;

/// <summary>The result of an attempt to download a newer table.</summary>
public enum LocalizationStatus
{
    SameLanguageDownloaded = 0,

    /// <summary>The service sent another language, which is stored for later.</summary>
    DifferentLanguageDownloaded = 1,

    /// <summary>There is nothing newer.</summary>
    Latest = 2,

    /// <summary>The caller declined the table that the service offered.</summary>
    UserCancel = 3,
    NotFound = 4,
    ServerError = 5,
    NetworkError = 6,

    /// <summary>The service offered a table, but the download failed.</summary>
    DownloadS3Error = 7,
}
