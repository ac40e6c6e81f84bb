namespace Engine;

/// <summary>How a web request ended.</summary>
public enum WebResult
{
    InProgress,
    Success,

    /// <summary>No answer came: no connection, a broken one, a time-out or an abort.</summary>
    ConnectionError,

    /// <summary>An answer came, and its status says that the request failed.</summary>
    HttpError,
}
