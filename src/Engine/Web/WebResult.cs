namespace Engine;

/// <summary>The result of a web request.</summary>
public enum WebResult
{
    InProgress,
    Success,

    /// <summary>There was no complete response: no connection, an interrupted one, a timeout or an abort.</summary>
    ConnectionError,

    /// <summary>The server responded with an error status.</summary>
    HttpError,
}
