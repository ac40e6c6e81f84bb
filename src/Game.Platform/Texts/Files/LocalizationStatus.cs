namespace Game.Platform.Texts;

/// <summary>How an attempt to download a newer table ended.</summary>
public enum LocalizationStatus
{
    SameLanguageDownloaded = 0,

    /// <summary>The service had another language to offer; it is kept for later.</summary>
    DifferentLanguageDownloaded = 1,

    /// <summary>There is nothing newer.</summary>
    Latest = 2,

    /// <summary>The table was not worth the download.</summary>
    UserCancel = 3,
    NotFound = 4,
    ServerError = 5,
    NetworkError = 6,

    /// <summary>The service told of a table that could not be fetched.</summary>
    DownloadS3Error = 7,
}
